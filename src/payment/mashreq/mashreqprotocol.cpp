/*
 * Builds the terminal's commands as small XML documents and reads its replies back into a map.
 * Going out, a document from one of the command builders passes to createPacket(), which adds the
 * control bytes and the check byte. Coming in, parsePacket() checks and strips a frame, and its
 * payload goes to decomposeReplyXml(). No state is kept between calls.
 */
#include "mashreqprotocol.h"

#include "mashreq.h"

#include <QXmlStreamReader>

static constexpr int deepestNesting = 32;

static QString documentOf(std::initializer_list<std::pair<const char *, QString>> elements)
{
    QString xml;
    for (const auto &[name, text] : elements)
        xml += QStringLiteral("<%1>%2</%1>").arg(QLatin1String(name), text.toHtmlEscaped());
    return QStringLiteral("<EFTData>%1</EFTData>").arg(xml);
}

QString MashreqProtocol::createCommandXml(const QString &command, const QString &mref)
{
    return documentOf({{"CommandType", command}, {"MREFValue", mref}});
}

QString MashreqProtocol::createTransactionCommandXml(const QString &command, const QString &amount, const QString &mref)
{
    return documentOf({{"CommandType", command}, {"Amount", amount}, {"MREFValue", mref}});
}

QString MashreqProtocol::createVoidCommandXml(const QString &command, const QString &amount, const QString &mref,
                                              const QString &invoiceNo)
{
    return documentOf({{"CommandType", command}, {"Amount", amount}, {"InvoiceNo", invoiceNo}, {"MREFValue", mref}});
}

QByteArray MashreqProtocol::createPacket(const QString &xml)
{
    const QByteArray checked = xml.toUtf8() + etx;
    return stx + checked + char(lrcOf(checked));
}

QByteArray MashreqProtocol::parsePacket(const QByteArray &frame)
{
    // STX, ETX and the check byte make three bytes at least. Of a 10-byte frame the 8 in the
    // middle are checked, ETX included as in createPacket(), and the 7 before ETX are returned.
    if (frame.size() < 3 || lrcOf(frame.mid(1, frame.size() - 2)) != quint8(frame.back())) {
        qCCritical(PaymentM, "Mashreq::parsePacket: Invalid CRC");
        return {};
    }
    return frame.mid(1, frame.size() - 3);
}

MashreqProtocol::Document MashreqProtocol::decomposeReplyXml(QByteArray payload)
{
    // The terminal adorns its texts with "<<" and ">>" and escapes neither. The second is legal as it stands, and
    // escaping it would take the bracket from a tag right before it.
    QXmlStreamReader reader(payload.replace("<<", "&lt;&lt;"));
    if (!reader.readNextStartElement() || reader.name() != QLatin1String("EFTData")) {
        qCCritical(PaymentM, "Mashreq::decomposeReplyXml: Missing EFTData tag");
        return {};
    }

    Document document;
    QStringList path;
    // An XML error also makes atEnd() true, so the texts read until then are kept. A path of 33
    // names ends the loop as well.
    while (!reader.atEnd() && path.size() <= deepestNesting) {
        reader.readNext();
        if (reader.isStartElement()) {
            path.append(reader.name().toString());
        } else if (reader.isEndElement() && !path.isEmpty()) {
            path.removeLast();
        } else if (reader.isCharacters() && !path.isEmpty()) {
            // The reader has already resolved one level of escapes; the replacements undo a second
            // one. When a path occurs again, its latest text wins.
            QString text = reader.text().toString();
            text.replace(QLatin1String("&lt;"), QLatin1String("<")).replace(QLatin1String("&gt;"), QLatin1String(">"));
            document.insert(path.join(QLatin1Char('/')), text);
        }
    }
    return document;
}
