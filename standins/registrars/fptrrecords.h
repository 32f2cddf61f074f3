#pragma once

#include "registrar.h"

/// What an ATOL registrar tells of its fiscal storage.
namespace fptrrecords
{

/// The results of one call, by the numbers of their parameters.
using Record = QMap<int, QVariant>;

/// One record for each tag of the document. The value of a tag that holds others is a block of bytes.
QList<Record> ofDocument(const Registrar &device, const Registrar::Document &document);
QList<Record> ofBlock(const QByteArray &block);
QByteArray block(const QList<std::pair<int, QVariant>> &tags);

/// The totals, then one record for each kind of receipt.
QList<Record> ofCounters(const Registrar &device, bool wholeStorage);
QString jsonTotals(const Registrar &device, bool wholeStorage);

} // namespace fptrrecords
