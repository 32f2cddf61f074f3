/*
 * Reads the kiosk's log line by line and sorts what it finds into leaks, warnings of QML and other
 * warnings. A line with a head sets the place; lines without one continue the message before and
 * keep its place. Findings gather by place, so a message that repeats is reported once, with its
 * count. Leaks, QML warnings and a log without debug lines fail the report, while other warnings
 * are only printed.
 */
#include "logcheck.h"

#include "report.h"

#include <QFile>
#include <QRegularExpression>

namespace
{

/// Lines that come from one place count as one finding.
struct Finding {
    int count = 0;
    QString example;
};

using Findings = QMap<QString, Finding>;

void note(Findings &findings, const QString &place, const QString &example)
{
    if (findings[place].count++ == 0)
        findings[place].example = example.trimmed().left(300);
}

QStringList describe(const Findings &findings)
{
    QStringList lines;
    for (auto finding = findings.begin(); finding != findings.end(); ++finding)
        lines.append(QStringLiteral("%1 x %2 %3").arg(finding->count).arg(finding.key(), finding->example));
    return lines;
}

/// A short code also occurs within sums, ids and pictures, so it counts only where it stands alone.
QRegularExpression patternOf(const QStringList &secrets)
{
    QStringList patterns;
    for (const QString &secret : secrets) {
        const QString text = QRegularExpression::escape(secret);
        // For the code 7788, "code 7788." matches, while 57788 and 12.7788 do not: a full stop may
        // follow the code but not precede it.
        patterns.append(secret.size() > 6 ? text : "(?<![\\w.+/-])" + text + "(?![\\w+/-])");
    }
    // Ignoring case also finds a mail address typed in capitals, as one of the routes does. The
    // list must not be empty, as an empty pattern matches any line.
    return QRegularExpression(patterns.join('|'), QRegularExpression::CaseInsensitiveOption);
}

} // namespace

void checkLog(const QString &path, const QStringList &secrets, Report &report)
{
    const QRegularExpression secret = patternOf(secrets);
    // From "[10:15:02][ INFO ][main.cpp:42:7] Ready" this takes the level INFO and the place
    // "[main.cpp:42:".
    const QRegularExpression head(R"(^\[[^\]]*\]\[ ?(\w+) *\](\[.*?:\d+:)?)");
    const QRegularExpression ofQml(R"(\.qml|\.js\b|QQuick|QQml|\[qml\]|\[qt\.(qml|quick))");

    Findings leaks, qmlWarnings, warnings;
    int lines = 0;
    int debugLines = 0;
    QString place;
    QFile log(path);
    log.open(QIODevice::ReadOnly);
    for (; log.isOpen() && !log.atEnd(); ++lines) {
        QString line = QString::fromUtf8(log.readLine());
        if (const auto match = head.match(line); match.hasMatch()) { // otherwise the last message goes on
            const QString level = match.captured(1);
            // This has to come before the head is cut off, because the name of the QML file may
            // stand there.
            const bool isFromQml = line.contains(ofQml);
            place = match.captured(2);
            line.remove(0, match.capturedLength());
            debugLines += level == "DEBUG";
            if (level != "DEBUG" && level != "INFO")
                note(isFromQml ? qmlWarnings : warnings, place, line);
        }
        // The example starts at most 100 characters before the match, so that the 300 which note
        // keeps still show it.
        if (const auto match = secret.match(line); match.hasMatch())
            note(leaks, place + ' ' + match.captured(), line.mid(qMax(0, match.capturedStart() - 100)));
    }

    report.say(QStringLiteral("%1 lines, %2 of them for debugging").arg(lines).arg(debugLines));
    // This also catches a log that cannot be opened, as no line is then read.
    if (debugLines == 0)
        report.fail("the log is not at its most talkative");
    for (const QString &line : describe(warnings))
        report.say(line);
    for (const QString &line : describe(qmlWarnings))
        report.fail("a warning of QML: " + line);
    for (const QString &line : describe(leaks))
        report.fail("a secret: " + line);
}
