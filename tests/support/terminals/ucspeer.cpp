/*
 * Plays a terminal through files in a folder: behave() writes prepared replies to ucs.cfg, grouped
 * by the command they answer, and requests() reads back the log whose path stands in the same
 * file. Each new configuration replaces the previous one, while the log is left as it is.
 */
#include "ucspeer.h"

#include <QFile>

static const QByteArray terminalId = "0019999001";

// The length is two hexadecimal digits: 59 bytes of data give 3B. More than 255 bytes would need a
// third digit and shift what follows.
static QByteArray message(const QByteArray &kind, const QByteArray &data)
{
    return kind + terminalId + QByteArray::number(data.size(), 16).toUpper().rightJustified(2, '0') + data;
}

UcsPeer::UcsPeer()
{
    UcsPeer::behave(Behaviour::Approves);
}

QString UcsPeer::libraryPath()
{
    return QStringLiteral(UCS_STANDIN);
}

QVariantMap UcsPeer::settings() const
{
    return {{"type", "UCS"}, {"configPath", m_folder.filePath("ucs.cfg")}, {"terminalID", QString(terminalId)}};
}

void UcsPeer::behave(Behaviour behaviour)
{
    const QByteArray ready = message("31", {});
    const QByteArray text = slipText(slip().join('\n'));
    const QByteArray progress = message("50", {});
    const auto script = [&](const QByteArray &status, const QByteArrayList &transaction, const QByteArrayList &totals) {
        answerWith({{"30", {status}}, {"10", transaction}, {"1A", transaction}, {"21", totals}});
    };
    switch (behaviour) {
    case Behaviour::Approves:
        return script(ready, {progress, result("00"), text}, {text, message("22", {})});
    case Behaviour::Declines:
        return script(ready, {progress, text, error("E5")}, {text, error("E5")});
    case Behaviour::StaysSilent:
        return configure("silence=20\n");
    case Behaviour::HangsUp:
        // Every command, even 30, gets the progress message and nothing after it.
        return script(progress, {progress}, {progress});
    }
}

QByteArrayList UcsPeer::requests() const
{
    QByteArrayList requests;
    QFile log(m_folder.filePath("requests"));
    if (log.open(QIODevice::ReadOnly)) {
        // One request per line; the percent-encoding protects its own line breaks and spaces from
        // trimmed().
        while (!log.atEnd())
            requests.append(QByteArray::fromPercentEncoding(log.readLine().trimmed()));
    }
    return requests;
}

void UcsPeer::answerWith(const QMap<QByteArray, QByteArrayList> &replies)
{
    QByteArray lines;
    for (auto command = replies.begin(); command != replies.end(); ++command) {
        // Several replies to a command become lines with the same key, in the order of the list.
        // The encoding keeps line breaks and zero bytes from breaking the format.
        for (const QByteArray &reply : command.value())
            lines += command.key() + '=' + reply.toPercentEncoding() + '\n';
    }
    configure(lines);
}

void UcsPeer::refuseSessions()
{
    configure("refuse=yes\n");
}

QByteArray UcsPeer::result(const QByteArray &responseCode, const QByteArray &reference)
{
    // Padding the reference to 12 bytes keeps the response code at offset 45 + 12 = 57 for a
    // shorter reference too.
    return message("60", QByteArray(45, '7') + reference.leftJustified(12, '\0') + responseCode);
}

QByteArray UcsPeer::error(const QByteArray &code)
{
    return message("5X", code + "\xCE\xF2\xEA\xE0\xE7");
}

QByteArray UcsPeer::slipText(const QString &text)
{
    return message("32", '0' + text.toUtf8());
}

void UcsPeer::configure(const QByteArray &lines)
{
    QFile file(m_folder.filePath("ucs.cfg"));
    if (!file.open(QIODevice::WriteOnly))
        qFatal("Cannot write %s", qPrintable(file.fileName()));
    file.write("log=" + m_folder.filePath("requests").toUtf8().toPercentEncoding() + '\n' + lines);
}
