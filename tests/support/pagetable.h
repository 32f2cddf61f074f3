#pragma once

#include <QFile>
#include <QList>
#include <QStringList>

/// The rows of the table below a heading of a Markdown page, each as its cells without the signs for code.
inline QList<QStringList> pageTable(const QString &pagePath, const QString &heading)
{
    QFile page(pagePath);
    if (!page.open(QIODevice::ReadOnly))
        qFatal("Cannot read %s", qUtf8Printable(pagePath));
    const QString section
        = QString::fromUtf8(page.readAll()).section("\n## " + heading + '\n', 1).section("\n## ", 0, 0);

    QList<QStringList> rows;
    for (const QString &line : section.split('\n')) {
        if (!line.startsWith("| "))
            continue;
        QStringList cells = QString(line).remove('`').split('|').mid(1);
        for (QString &cell : cells)
            cell = cell.trimmed();
        rows.append(cells);
    }
    return rows.mid(2); // the head and its rule
}
