#include "dualconnectorxml.h"

#include <QXmlStreamReader>
#include <QXmlStreamWriter>

QByteArray DualConnectorXml::composeRequest(const QList<Field> &fields)
{
    QByteArray request;
    QXmlStreamWriter writer(&request);
    writer.setAutoFormatting(true);
    writer.writeStartElement(QStringLiteral("request"));
    for (const Field &field : fields) {
        writer.writeStartElement(QStringLiteral("field"));
        writer.writeAttribute(QStringLiteral("id"), QLatin1String(field.id));
        writer.writeCharacters(field.text);
        writer.writeEndElement();
    }
    writer.writeEndElement();
    return request;
}

QHash<QString, QString> DualConnectorXml::decomposeReplyXml(const QByteArray &reply)
{
    QHash<QString, QString> fields;
    QXmlStreamReader reader(reply);
    reader.readNextStartElement(); // the root
    while (!reader.atEnd()) {
        if (reader.readNext() != QXmlStreamReader::StartElement)
            continue;
        const QString id = reader.attributes().value(QLatin1String("id")).toString();
        if (id.isEmpty())
            continue;
        const QString text = reader.readElementText(QXmlStreamReader::IncludeChildElements);
        // A decline, "16", that is cut off would read as the approval "1".
        if (!reader.hasError())
            fields.insert(id, text);
    }
    return fields;
}
