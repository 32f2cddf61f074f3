#pragma once

#include "serialframe.h"

#include <QMap>
#include <QString>

/// The frames and documents of a Mashreq terminal. A frame is STX, an XML document "EFTData", ETX and a check byte.
namespace MashreqProtocol
{

using namespace SerialFrame;

/// The texts of a document by the path of their elements below the root: "Amount", "Card/Type".
using Document = QMap<QString, QString>;

QString createCommandXml(const QString &command, const QString &mref);
QString createTransactionCommandXml(const QString &command, const QString &amount, const QString &mref);
QString createVoidCommandXml(const QString &command, const QString &amount, const QString &mref,
                             const QString &invoiceNo);
QByteArray createPacket(const QString &xml);

/// The payload; empty when the check byte is wrong.
QByteArray parsePacket(const QByteArray &frame);
/// Empty when the root is another. Of a damaged document, what stands before the damage.
Document decomposeReplyXml(QByteArray payload);

} // namespace MashreqProtocol
