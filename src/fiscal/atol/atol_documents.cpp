#include "atol.h"

#include "fiscaltables.h"

#include <QtEndian>

#include <limits>

namespace veskfp
{

static constexpr int maxDocumentRetries = 2;
/// A document with fewer fields is still being written.
static constexpr int minDocumentFields = 2;

/// What joins a receipt's data only when the whole document could be read.
struct Atol::ReceiptDetails {
    QDateTime dateTime;
    QVariantMap payments = {{"PaymentCash", 0.0},
                            {"PaymentElectronically", 0.0},
                            {"PaymentPrepaid", 0.0},
                            {"PaymentCredit", 0.0},
                            {"PaymentOther", 0.0}};
    QVariantMap vatSums;
    QVariantList positions;
};

/// Reads back the document that the running operation has written, and ends the operation. The document is registered
/// whether or not it can be read, so this never makes a failure of it.
void Atol::getFNDocumentHandler()
{
    qCDebug(VeskAtolLogCat, "Atol::getFNDocumentHandler");
    if (m_currentOperation != AtolOperation::ShiftClose && !isElectronic()) {
        qCCritical(VeskAtolLogCat, "Atol: Unhandled operation");
        return finalize(false);
    }
    const bool complete = isElectronic() ? extractLastReceipt(m_resultData) : extractCloseShiftReport(m_resultData);
    if (!complete && m_documentRetries < maxDocumentRetries) {
        qCWarning(VeskAtolLogCat, "Atol: Retrying to get document data");
        ++m_documentRetries;
        return m_documentTimer.start();
    }
    if (!complete)
        qCWarning(VeskAtolLogCat, "Atol: Incomplete receipt data will be used");
    m_documentRetries = 0;
    finalize(true);
}

/// Goes through the reading that was begun last, and ends it. `readRecord` may begin readings of its own.
void Atol::readRecords(const std::function<void()> &readRecord)
{
    const QString id = m_library.readStr(fptr::RecordsId);
    const auto runOnReading = [&](FptrLibrary::Command command) {
        m_library.setStr(fptr::RecordsId, id);
        return m_library.run(command);
    };
    while (runOnReading(FptrLibrary::ReadNextRecord))
        readRecord();
    runOnReading(FptrLibrary::EndReadRecords);
}

/// The fields that all documents have go into `map`; `readTag` sees every tag.
bool Atol::readDocument(fptr::DocumentKinds kind, QVariantMap &map, const std::function<void(unsigned)> &readTag)
{
    static const Field commonFields[] = {
        {1009, "SaleAddress", Field::Text}, {1012, "SaleDateTime", Field::DateTime}, {1018, "INN", Field::Text},
        {1021, "Cashier", Field::Text},     {1037, "KKTRegNum", Field::Text},        {1038, "ShiftNum", Field::Number},
        {1040, "FDNum", Field::Number},     {1041, "FNSerial", Field::Text},         {1077, "FP", Field::FiscalSign},
        {1187, "SalePlace", Field::Text},   {1203, "CashierINN", Field::Text},
    };

    // A receipt that an earlier try has registered need not be the last one any more.
    const bool isFromEarlierTry = isElectronic() && !m_printStatus.testFlag(PrintStatus::FDOpened);
    const unsigned number = isFromEarlierTry ? m_unconfirmedReceipts.document() : lastDocument();
    qCInfo(VeskAtolLogCat, "Last fiscal document number is %i", number);
    m_library.setInt(fptr::RecordsKind, fptr::DocumentRecords);
    m_library.setInt(fptr::DocumentKind, kind);
    m_library.setInt(fptr::DocumentNumber, number);
    m_library.run(FptrLibrary::BeginReadRecords);
    if (m_library.readInt(fptr::DocumentKind) != kind) {
        qCCritical(VeskAtolLogCat, "Last document is not a %s",
                   kind == fptr::ReceiptDocument ? "fiscal receipt" : "close shift report");
        m_library.setStr(fptr::RecordsId, m_library.readStr(fptr::RecordsId));
        m_library.run(FptrLibrary::EndReadRecords);
        return false;
    }

    const int known = map.size();
    readRecords([&] {
        const unsigned tag = m_library.readInt(fptr::TagNumber);
        readField(map, tag, commonFields);
        readTag(tag);
    });
    if (map.size() - known >= minDocumentFields)
        return true;
    qCDebug(VeskAtolLogCat) << "FiscalData" << map;
    qCCritical(VeskAtolLogCat, "Amount of fields (%i) is less than minimally required (%i)", map.size() - known,
               minDocumentFields);
    return false;
}

/// Goes through the tags inside the current one, whose value is gone afterwards.
void Atol::readStructuredTag(const std::function<void(unsigned)> &readTag)
{
    const QByteArray value = m_library.readBytes(fptr::TagValue);
    m_library.setInt(fptr::RecordsKind, fptr::TagRecords);
    m_library.setBytes(fptr::TagValue, value);
    m_library.run(FptrLibrary::BeginReadRecords);
    readRecords([&] { readTag(m_library.readInt(fptr::TagNumber)); });
}

/// A sum of a document is read as 32 bits of hundredths, which the takings of a busy year exceed. Such a sum stays as
/// the counters gave it just before the shift was closed.
static bool fitsIntoTag(const QVariant &knownSum)
{
    return dec::decimal<2>(knownSum.toDouble()).hundredths() <= std::numeric_limits<unsigned>::max();
}

void Atol::readField(QVariantMap &map, unsigned tag, std::span<const Field> fields, const QString &prefix)
{
    for (const Field &field : fields) {
        if (field.tag != tag)
            continue;
        QVariant &value = map[prefix + QLatin1String(field.key)];
        if (field.form != Field::AmountText || fitsIntoTag(value))
            value = readTagValue(field.form);
    }
}

QVariant Atol::readTagValue(Field::Form form)
{
    switch (form) {
    case Field::Text:
        return m_library.readStr(fptr::TagValue);
    case Field::Number:
        return m_library.readInt(fptr::TagValue);
    case Field::Double:
        return m_library.readDouble(fptr::TagValue);
    case Field::Amount:
        return m_library.readInt(fptr::TagValue) / 100.0;
    case Field::AmountText:
        return dec::decimal<2>::fromHundredths(m_library.readInt(fptr::TagValue)).toString();
    case Field::DateTime:
        return m_library.readDateTime(fptr::TagValue).toString(QStringLiteral("yyyy.MM.dd hh:mm"));
    case Field::FiscalSign:
        // Receipts show the last four of its six bytes.
        const QByteArray sign = m_library.readBytes(fptr::TagValue);
        return sign.size() < 6 ? 0u : qFromBigEndian<quint32>(sign.constData() + 2);
    }
    return {};
}

/// What the tax service's app reads to find the receipt.
static QString qrText(const QVariantMap &receipt, const QDateTime &dateTime)
{
    const auto number = [&receipt](const char *key) { return QString::number(receipt[QLatin1String(key)].toUInt()); };
    return QStringLiteral("t=%1&s=%2&fn=%3&i=%4&fp=%5&n=%6")
        .arg(dateTime.toString(QStringLiteral("yyyyMMddThhmm")),
             dec::decimal<2>(receipt[QStringLiteral("Summ")].toDouble()).toString(),
             receipt[QStringLiteral("FNSerial")].toString(), number("FDNum"), number("FP"), number("ReceiptTypeCode"));
}

bool Atol::extractLastReceipt(QVariantMap &map)
{
    qCDebug(VeskAtolLogCat, "Atol::extractLastReceipt");
    ReceiptDetails details;
    if (!readDocument(fptr::ReceiptDocument, map, [&](unsigned tag) { readReceiptTag(map, details, tag); }))
        return false;
    map.insert(QStringLiteral("FDQr"), qrText(map, details.dateTime));
    map.insert(QStringLiteral("Payments"), details.payments);
    map.insert(QStringLiteral("Positions"), details.positions);
    map.insert(details.vatSums);
    map.insert(m_deviceInfo);
    qCDebug(VeskAtolLogCat) << "FiscalData" << map;
    return true;
}

/// Keeps a code under `key` + "Code" and its text under `key`.
static void takeCode(QVariantMap &map, const char *key, unsigned tag, unsigned code,
                     const QMap<unsigned, QString> &texts)
{
    map[QLatin1String(key) + QLatin1String("Code")] = code;
    if (texts.contains(code))
        map[QLatin1String(key)] = texts[code];
    else
        qCCritical(VeskAtolLogCat, "Unknown %s(tag %u): %i", key, tag, code);
}

void Atol::readReceiptTag(QVariantMap &map, ReceiptDetails &details, unsigned tag)
{
    static const Field fields[] = {{1020, "Summ", Field::Amount}, {1042, "ReceiptNum", Field::Number}};
    static const Field payments[] = {
        {1031, "PaymentCash", Field::Amount},    {1081, "PaymentElectronically", Field::Amount},
        {1215, "PaymentPrepaid", Field::Amount}, {1216, "PaymentCredit", Field::Amount},
        {1217, "PaymentOther", Field::Amount},
    };
    static const Field vatSums[] = {
        {1102, "VatSum20", Field::Amount},      {1103, "VatSum10", Field::Amount},
        {1104, "VatSum0", Field::Amount},       {1105, "VatSumNoVat", Field::Amount},
        {1106, "VatSum20to120", Field::Amount}, {1107, "VatSum10to110", Field::Amount},
    };
    static const QMap<unsigned, QString> receiptTypes
        = {{1, "ПРИХОД"}, {2, "ВОЗВРАТ ПРИХОДА"}, {3, "РАСХОД"}, {4, "ВОЗВРАТ РАСХОДА"}};
    static const QMap<unsigned, QString> taxTypes = {{1, "ОСНО"}, {2, "УСН"}, {4, "УСН"}, {16, "ЕСХН"}, {32, "ПСН"}};

    switch (tag) {
    case 1012:
        details.dateTime = m_library.readDateTime(fptr::TagValue);
        break;
    case 1054:
        takeCode(map, "ReceiptType", tag, m_library.readInt(fptr::TagValue), receiptTypes);
        break;
    case 1055:
        takeCode(map, "TaxType", tag, m_library.readInt(fptr::TagValue), taxTypes);
        break;
    case 1059:
        details.positions.append(readPosition());
        break;
    case 1115:
        readVatGroups(details.vatSums);
        break;
    default:
        readField(map, tag, fields);
        readField(details.payments, tag, payments);
        readField(details.vatSums, tag, vatSums);
    }
}

QVariantMap Atol::readPosition()
{
    static const Field fields[] = {
        {1030, "name", Field::Text},
        {1023, "amount", Field::Double},
        {1079, "price", Field::Amount},
        {1043, "sum", Field::Amount},
    };
    static const struct {
        unsigned tag;
        const char *key;
        const QMap<unsigned, QString> &texts;
    } codes[] = {
        {1199, "vat", taxesTagStrings},
        {1212, "paymentItemSign", itemSignStrings},
        {1214, "paymentTypeSign", typeSignStrings},
        {2106, "markingStatus", markingStatusStrings},
        {2108, "measureUnit", measureUnitStrings},
    };

    QVariantMap position;
    readStructuredTag([&](unsigned tag) {
        readField(position, tag, fields);
        for (const auto &code : codes) {
            if (code.tag == tag)
                position[QLatin1String(code.key)] = code.texts.value(m_library.readInt(fptr::TagValue));
        }
    });
    return position;
}

/// The newer rates have no tags of their own: each comes as a group of its code and its sum.
void Atol::readVatGroups(QVariantMap &vatSums)
{
    static const QMap<unsigned, QString> keys
        = {{7, "VatSum5"}, {8, "VatSum7"}, {9, "VatSum5to105"}, {10, "VatSum7to107"}};

    readStructuredTag([&](unsigned group) {
        if (group != 1119)
            return;
        QVariant sum = 0.0;
        unsigned rate = 0;
        readStructuredTag([&](unsigned tag) {
            if (tag == 1120)
                sum = readTagValue(Field::Amount);
            else if (tag == 1199)
                rate = m_library.readInt(fptr::TagValue);
        });
        if (keys.contains(rate))
            vatSums[keys[rate]] = sum;
    });
}

} // namespace veskfp
