#pragma once

#include "shownkiosk.h"

#include <QtTest>

// What the tests of menus and carts have in common, in whichever theme.

inline void expectBasket(ShownKiosk &kiosk, Guest &guest, const QStringList &lines, double sum,
                         const Guest::Place &place = Guest::Place::current())
{
    const auto holds = [&] { return kiosk.lines() == lines && qFuzzyCompare(kiosk.basket().sum() + 1, sum + 1); };
    guest.waits(QStringLiteral("%1 for %2").arg(lines.join(", ")).arg(sum), holds, place);
}

/// Gives the back office a changed copy of the demo menu.
inline void editMenu(ShownKiosk &kiosk, const std::function<void(QJsonObject &)> &edit)
{
    QJsonObject menu = DemoMenu().directory();
    edit(menu);
    QFile file(kiosk.folder.filePath("menu.json"));
    QVERIFY(file.open(QIODevice::WriteOnly));
    file.write(QJsonDocument(menu).toJson());
    file.close();
    QVERIFY(kiosk.backOffice.answers.menu.load(file.fileName()));
}

/// Changes the entry with that id in one of the menu's lists.
inline void editEntry(QJsonObject &menu, const QString &list, const QString &id,
                      const std::function<void(QJsonObject &)> &edit)
{
    QJsonArray entries = menu[list].toArray();
    for (QJsonValueRef value : entries) {
        if (QJsonObject entry = value.toObject(); entry["id"] == id) {
            edit(entry);
            value = entry;
        }
    }
    menu[list] = entries;
}
