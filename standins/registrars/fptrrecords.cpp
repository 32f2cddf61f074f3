/*
 * Turns the documents in a device's storage into records, tag blocks and JSON totals, computing
 * them anew on every call and changing nothing in the device. A document becomes a list of tag and
 * value pairs, which `block` writes to bytes and `ofBlock` reads back as one record per pair. A
 * value may itself be such a block, so a reader goes down a level by calling `ofBlock` again on
 * that value. Tags carry money in hundredths, while counter records and JSON divide it by 100.
 */
#include "fptrrecords.h"

#include <QDataStream>
#include <QJsonDocument>

namespace fptrrecords
{

using Kind = Registrar::Kind;
using Tags = QList<std::pair<int, QVariant>>;

namespace
{

struct Counter {
    int count = 0;
    qint64 sum = 0;
    qint64 vat20 = 0;
};

/// The code of a line's VAT rate in a fiscal document, and the rate. Without a tax type it is the device's own, 20 %.
std::pair<int, int> vatOf(const Registrar::Line &line)
{
    // Tax type to code and percentage. A missing input reads as 0, which is no key here, so it
    // ends at {1, 20} like any type that is not listed.
    static const QMap<int, std::pair<int, int>> byTaxType = {
        {2, {2, 10}}, {4, {4, 10}}, {5, {5, 0}},   {6, {6, 0}},    {8, {3, 20}},   {9, {7, 5}},
        {10, {8, 7}}, {11, {9, 5}}, {12, {10, 7}}, {13, {11, 22}}, {14, {12, 22}},
    };
    return byTaxType.value(line.inputs["65569"].toInt(), {1, 20});
}

/// By the code of the rate; for lines without VAT their sum.
QMap<int, qint64> vatSums(const Registrar::Document &receipt)
{
    QMap<int, qint64> sums;
    for (const Registrar::Line &line : receipt.lines) {
        const auto [code, rate] = vatOf(line);
        // The VAT is contained in the sum and is rounded line by line, before adding. Two lines of
        // 100 at 20 % give 17 + 17 = 34, where a single line of 200 gives 33. A rate of 0 would
        // yield nothing, so such lines contribute their whole sum.
        sums[code] += rate ? qRound64(line.sum * rate / (100.0 + rate)) : line.sum;
    }
    return sums;
}

Counter counterOf(const Registrar &device, Kind kind, bool wholeStorage)
{
    // A shift's counter starts again at each opening in the storage, and a closing does not reset
    // it. After opening, sale, closing, opening, sale, sale the shift has 2 sales and the whole
    // storage 3.
    Counter counter;
    for (const Registrar::Document &document : device.storage) {
        if (document.kind == Kind::ShiftOpening && !wholeStorage)
            counter = {};
        else if (document.kind == kind)
            counter = {counter.count + 1, counter.sum + document.total(), counter.vat20 + vatSums(document)[1]};
    }
    return counter;
}

int receiptCount(const Registrar &device, bool wholeStorage)
{
    return counterOf(device, Kind::Sale, wholeStorage).count + counterOf(device, Kind::Return, wholeStorage).count;
}

QByteArray countersBlock(const Registrar &device, bool wholeStorage)
{
    const auto operation = [&](Kind kind) {
        const Counter counter = counterOf(device, kind, wholeStorage);
        return block({{1135, counter.count}, {1138, counter.sum}, {1201, counter.sum}, {1139, counter.vat20}});
    };
    // `Registrar::Kind` has no corrections, so their counters are fixed zeros.
    const QByteArray corrections = block({{1144, 0}, {1145, block({{1135, 0}, {1148, 0}, {1201, 0}})}});
    return block({{1134, receiptCount(device, wholeStorage)},
                  {1129, operation(Kind::Sale)},
                  {1130, operation(Kind::Return)},
                  {1133, corrections}});
}

QByteArray lineBlock(const Registrar::Line &line)
{
    Tags tags
        = {{1030, line.name},         {1023, line.quantity},       {1079, line.price}, {1043, line.sum},
           {1199, vatOf(line).first}, {1212, line.inputs["1212"]}, {1214, 4},          {2108, line.inputs["65851"]}};
    // Tag 2106 is left out when the registering call did not set 65886. The tags above are written
    // in any case, with an invalid value if their input was missing.
    if (line.inputs.contains("65886"))
        tags.append({2106, line.inputs["65886"]});
    return block(tags);
}

Tags receiptTags(const Registrar &device, const Registrar::Document &receipt)
{
    // Tag 1042 is the number of receipts in the shift at the time of asking, which equals the
    // receipt's own place while it is the latest one.
    Tags tags = {{1054, receipt.kind == Kind::Sale ? 1 : 2},
                 {1055, 1},
                 {1042, receiptCount(device, false)},
                 {1020, receipt.total()},
                 {1031, 0},
                 {1081, receipt.paid}};
    for (const Registrar::Line &line : receipt.lines)
        tags.append({1059, lineBlock(line)});

    // Codes 1 to 6 have a tag of their own, and the others are gathered as 1119 blocks inside one
    // 1115. Tax type 8 has code 3 and goes to 1106; type 9 has code 7 and becomes a 1119 block
    // holding 1199 = 7 and its sum.
    static const QMap<int, int> ownTags = {{1, 1102}, {2, 1103}, {5, 1104}, {6, 1105}, {3, 1106}, {4, 1107}};
    const QMap<int, qint64> sums = vatSums(receipt);
    Tags groups;
    for (auto it = sums.begin(); it != sums.end(); ++it) {
        if (ownTags.contains(it.key()))
            tags.append({ownTags[it.key()], *it});
        else
            groups.append({1119, block({{1199, it.key()}, {1120, *it}})});
    }
    if (!groups.isEmpty())
        tags.append({1115, block(groups)});
    return tags;
}

Tags shiftClosingTags(const Registrar &device)
{
    // The closed shift's figures are still there to be counted, because they last until the next
    // opening is stored.
    return {{1000, "Отчет о закрытии смены"},
            {1118, receiptCount(device, false)},
            {1097, 0},
            {1098, QDateTime(QDate(1970, 1, 1), QTime(0, 0), Qt::UTC)},
            {1209, 4},
            {1194, countersBlock(device, false)},
            {1157, countersBlock(device, true)}};
}

} // namespace

// Nobody but the library looks into a block, so its form is our own.
QByteArray block(const Tags &tags)
{
    QByteArray bytes;
    // The QVariant is streamed along with its type, so a nested block comes back as a QByteArray
    // and a number as a number. `ofBlock` has to read in this same order.
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    for (const auto &[tag, value] : tags)
        stream << tag << value;
    return bytes;
}

QList<Record> ofBlock(const QByteArray &block)
{
    QList<Record> records;
    for (QDataStream stream(block); !stream.atEnd();) {
        int tag = 0;
        QVariant value;
        stream >> tag >> value;
        records.append({{65623, tag}, {65624, value}});
    }
    return records;
}

QList<Record> ofDocument(const Registrar &device, const Registrar::Document &document)
{
    const Tags common = {{1009, "101000, Москва, улица Образцовая, дом 1, помещение 2"},
                         {1012, document.time},
                         {1018, "7700000000"},
                         {1037, "0000000001000001"},
                         {1038, document.shiftNumber},
                         {1040, document.number},
                         {1041, "9999000000000001"},
                         {1077, QByteArray::fromHex("3104f00000") + char(document.number)}};
    // Going through bytes and back gives the document's own tags the same record form as those of
    // a nested block.
    return ofBlock(block(
        common + (document.kind == Kind::ShiftClosing ? shiftClosingTags(device) : receiptTags(device, document))));
}

QList<Record> ofCounters(const Registrar &device, bool wholeStorage)
{
    // Sums leave as doubles in whole currency units, 54000 as 540.0. The first record of the
    // answer has no 65545, as it belongs to no single kind.
    const auto record = [&](int type, Kind kind) -> Record {
        const Counter counter = counterOf(device, kind, wholeStorage);
        return {{65545, type},
                {65802, counter.count},
                {65820, counter.sum / 100.0},
                {65804, counter.sum / 100.0},
                {65808, counter.vat20 / 100.0}};
    };
    // The last is a kind of receipt that the kiosk does not know.
    return {
        {{65802, receiptCount(device, wholeStorage)}}, record(1, Kind::Sale), record(2, Kind::Return), {{65545, 7}}};
}

QString jsonTotals(const Registrar &device, bool wholeStorage)
{
    // Cash is a fixed zero and the whole sum counts as electronic, so both payments add up to
    // `sum`.
    const auto totals = [&](Kind kind) -> QVariantMap {
        const Counter counter = counterOf(device, kind, wholeStorage);
        return {{"count", counter.count},
                {"sum", counter.sum / 100.0},
                {"payments", QVariantMap{{"cash", 0}, {"electronically", counter.sum / 100.0}}}};
    };
    const QVariantMap receipts = {{"sell", totals(Kind::Sale)}, {"sellReturn", totals(Kind::Return)}};
    const QVariantMap answer = {{wholeStorage ? "overallTotals" : "shiftTotals", QVariantMap{{"receipts", receipts}}}};
    return QString::fromUtf8(QJsonDocument::fromVariant(answer).toJson());
}

} // namespace fptrrecords
