#pragma once

#include <QHash>
#include <QList>
#include <QString>

/// The documents of the DualConnector service: numbered fields, each with a text.
namespace DualConnectorXml
{

struct Field {
    const char *id;
    QString text;
};

QByteArray composeRequest(const QList<Field> &fields);
/// Each field's text by its id. Of a damaged document, the fields that were complete before the damage.
QHash<QString, QString> decomposeReplyXml(const QByteArray &reply);

} // namespace DualConnectorXml
