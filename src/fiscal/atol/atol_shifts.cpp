/*
 * Opens and closes the shift and turns the device's counters into a flat map of named values.
 * closeShift reads the counters into m_resultData before it asks for the closing report, either
 * from counter records or from JSON answers. extractCloseShiftReport takes its values from the
 * closing document instead, walking down through nested tags. The three ways build their keys
 * alike, so a figure such as ShiftIncomeSumCash has the same key whichever of them supplied it.
 */
#include "atol.h"

#include <QJsonDocument>
#include <QJsonObject>

// The keys of a shift's counters are joined from words: "Shift" or "FN" (the whole life of the fiscal storage), "Corr"
// for correction receipts, the operation and the field, as in "ShiftIncomeSumCash".

namespace veskfp
{

// The sum is brought to hundredths here, so amounts enter the map as decimal text and not as
// doubles.
static QString amountText(double wholeUnits)
{
    return dec::decimal<2>(wholeUnits).toString();
}

void Atol::shiftOpen()
{
    m_currentOperation = AtolOperation::ShiftOpen;
    finalize(openShift());
}

bool Atol::openShift()
{
    const char *const complaint = "Atol: Could not open shift";
    if (!login())
        return fail(complaint);
    // Settled while the last number is still the one the receipts left: opening a shift makes a
    // fiscal document of its own and moves the number on. closeShift keeps the same order.
    m_unconfirmedReceipts.settle(lastDocument());
    m_library.setBool(fptr::ShiftReportFlag, true);
    if (!run(FptrLibrary::OpenShift, complaint) || !checkDocumentClosed())
        return false;
    qCInfo(VeskAtolLogCat, "Atol: Shift opened");
    // The shift is open by now, so a cliche that fails to print does not turn the result into a
    // failure.
    printCliche();
    return true;
}

// Success goes on to getFNDocumentHandler, and only a failure is finalized here. That includes a
// shift that did close but whose missing reports could not be printed, since closeShift returns
// their result last.
void Atol::shiftClose()
{
    m_currentOperation = AtolOperation::ShiftClose;
    if (closeShift())
        getFNDocumentHandler();
    else
        finalize(false);
}

bool Atol::closeShift()
{
    const char *const complaint = "Atol: Could not close shift";
    if (!login())
        return fail(complaint);
    m_unconfirmedReceipts.settle(lastDocument());

    // The shift's counters are read while it is still open. On platform 5 a version of 110 takes
    // the records and 105 takes JSON. Neither reader returns a result, so counters that could not
    // be read are missing from m_resultData but do not stop the closing.
    if (m_platform5 && m_ffdVersion >= 110) {
        qCInfo(VeskAtolLogCat, "Getting shift/FN counters (standart)");
        extractFNShiftCounters(m_resultData);
    } else {
        qCInfo(VeskAtolLogCat, "Getting shift/FN counters (JSON)");
        extractShiftTotalsJSON(m_resultData);
    }

    // Set only now, because the commands that read the counters would have taken the parameter.
    m_library.setBool(fptr::ShiftReportFlag, true);
    if (!report(fptr::CloseShiftReport))
        return fail(complaint);
    if (!checkDocumentClosed())
        return false;
    printCliche();
    qCInfo(VeskAtolLogCat, "Atol: Shift closed");

    if (!m_settings.printMissingReports)
        return true;
    qCInfo(VeskAtolLogCat, "Atol: Printing missing reports after closing the shift");
    return printMissingReports();
}

void Atol::extractFNShiftCounters(QVariantMap &map)
{
    qCDebug(VeskAtolLogCat, "Atol::extractFNShiftCounters");
    const QStringList counters = {QStringLiteral("Shift"), QStringLiteral("FN")};
    // The index is itself the CountersKind sent to the device, 0 for Shift and 1 for FN, so the
    // order of the list must not change.
    for (int kind = 0; kind < counters.size(); ++kind) {
        const QString &counter = counters[kind];
        m_library.setInt(fptr::RecordsKind, fptr::CounterRecords);
        m_library.setInt(fptr::CountersKind, kind);
        m_library.run(FptrLibrary::BeginReadRecords);
        qCDebug(VeskAtolLogCat, "Getting %s counters", qUtf8Printable(counter));
        // The overall counts are fetched after BeginReadRecords and before readRecords moves on to
        // the single records.
        map[counter + QLatin1String("ReceiptsAmount")] = m_library.readInt(fptr::ReceiptCount);
        map[counter + QLatin1String("CorrReceiptsAmount")] = m_library.readInt(fptr::CorrectionCount);
        readRecords([&] { readCounterRecord(map, counter); });
    }
    qCDebug(VeskAtolLogCat, "Reading counters finished");
}

// Adds one operation's counters under two prefixes. With the counter FN and a ReceiptKind of 2
// they are FNIncomeReturn and FNCorrIncomeReturn. Corrections get a count and a general sum only,
// receipts the whole table of sums.
void Atol::readCounterRecord(QVariantMap &map, const QString &counter)
{
    static const QMap<unsigned, QString> operations
        = {{1, "Income"}, {2, "IncomeReturn"}, {4, "Expense"}, {5, "ExpenseReturn"}};
    static const std::pair<int, const char *> sums[] = {
        {65820, "SumGeneral"}, {65803, "SumCash"},   {65804, "SumElectronically"}, {65805, "SumPrepaid"},
        {65806, "SumCredit"},  {65807, "SumOther"},  {65808, "SumVAT20"},          {65810, "SumVAT10"},
        {65809, "SumVAT120"},  {65811, "SumVAT110"}, {65812, "SumVAT0"},           {65813, "SumVATNoVAT"},
    };

    // Without a word for its operation, a record's keys would be those of the totals.
    const QString operation = operations.value(m_library.readInt(fptr::ReceiptKind));
    if (operation.isEmpty())
        return;
    qCDebug(VeskAtolLogCat, "    Getting %s receipts counters", qUtf8Printable(operation));
    const QString receipts = counter + operation;
    const QString corrections = counter + QLatin1String("Corr") + operation;
    map[receipts + QLatin1String("ReceiptsAmount")] = m_library.readInt(fptr::ReceiptCount);
    map[corrections + QLatin1String("ReceiptsAmount")] = m_library.readInt(fptr::CorrectionCount);
    map[corrections + QLatin1String("SumGeneral")] = amountText(m_library.readDouble(fptr::CorrectionSum));
    for (const auto &[parameter, field] : sums)
        map[receipts + QLatin1String(field)] = amountText(m_library.readDouble(parameter));
}

// Writes only what the answer holds: a missing operation gives an empty object and so no keys, and
// a missing sum is left out instead of being shown as zero. A cash payment under "sell" in the
// shift totals becomes ShiftIncomeSumCash.
static void takeJsonTotals(QVariantMap &map, const QString &counter, const QJsonObject &receipts)
{
    static const std::pair<QString, QString> operations[]
        = {{"buy", "Expense"}, {"buyReturn", "ExpenseReturn"}, {"sell", "Income"}, {"sellReturn", "IncomeReturn"}};
    static const std::pair<QString, QString> paymentKinds[] = {{"cash", "SumCash"},
                                                               {"credit", "SumCredit"},
                                                               {"electronically", "SumElectronically"},
                                                               {"other", "SumOther"},
                                                               {"prepaid", "SumPrepaid"}};

    for (const auto &[name, operation] : operations) {
        const QJsonObject totals = receipts[name].toObject();
        const QString prefix = counter + operation;
        if (const QJsonValue sum = totals[QLatin1String("sum")]; !sum.isUndefined())
            map[prefix + QLatin1String("SumGeneral")] = amountText(sum.toDouble());
        if (const QJsonValue count = totals[QLatin1String("count")]; !count.isUndefined())
            map[prefix + QLatin1String("ReceiptsAmount")] = count.toInt();
        const QJsonObject payments = totals[QLatin1String("payments")].toObject();
        for (const auto &[kind, field] : paymentKinds) {
            if (payments.contains(kind))
                map[prefix + field] = amountText(payments[kind].toDouble());
        }
    }
}

// A request that fails or is answered with empty text ends the reading. If that is the second one,
// the keys of the shift stay in the map without those of the fiscal storage.
void Atol::extractShiftTotalsJSON(QVariantMap &map)
{
    static const struct {
        QString task;
        QString answerKey;
        QString counter;
    } requests[] = {
        {R"({"type": "getShiftTotals"})", "shiftTotals", "Shift"},
        {R"({"type": "getOverallTotals"})", "overallTotals", "FN"},
    };

    qCDebug(VeskAtolLogCat, "Atol::extractShiftTotalsJSON");
    for (const auto &request : requests) {
        m_library.setStr(fptr::Json, request.task);
        if (!run(FptrLibrary::ProcessJson, "Atol: Failed to send json command"))
            return;
        // The answer comes back under the same parameter that carried the request, so it is read
        // before the next request is set.
        const QByteArray text = m_library.readStr(fptr::Json).toUtf8();
        if (text.isEmpty()) {
            qCCritical(VeskAtolLogCat, "Atol: Failed to get response from device (empty data)");
            return;
        }
        const QJsonDocument answer = QJsonDocument::fromJson(text);
        if (answer.isNull())
            fail("Atol: JSON error");
        takeJsonTotals(map, request.counter, answer[request.answerKey][QLatin1String("receipts")].toObject());
    }
}

bool Atol::extractCloseShiftReport(QVariantMap &map)
{
    qCDebug(VeskAtolLogCat, "Atol::extractCloseShiftReport");
    if (!readDocument(fptr::CloseShiftDocument, map, [&](unsigned tag) { readCloseShiftTag(map, tag); }))
        return false;
    qCDebug(VeskAtolLogCat) << "FiscalData" << map;
    return true;
}

// Tags that are stored as they come belong in the table. Those that need a condition, a conversion
// or a descent into nested tags have a case of their own.
void Atol::readCloseShiftTag(QVariantMap &map, unsigned tag)
{
    static const Field fields[] = {
        {1000, "DocName", Field::Text},
        {1048, "UserName", Field::Text},
        {1050, "FNResourceLowSign", Field::Number},
        {1051, "FNReplacementRequiredSign", Field::Number},
        {1052, "FNMemoryLowSign", Field::Number},
        {1053, "OFDTimeoutSign", Field::Number},
        {1097, "NotTransmittedFDAmount", Field::Number},
        {1111, "FDAmount", Field::Number},
        {1118, "ReceiptsAmount", Field::Number},
        {1213, "FPDays", Field::Number},
    };
    static const QMap<unsigned, QString> formatVersions = {{2, "1.05"}, {3, "1.1"}, {4, "1.2"}};

    switch (tag) {
    case 1098:
        // The first day of the device's calendar says that every document has been transmitted.
        if (const QDate date = m_library.readDateTime(fptr::TagValue).date(); date != QDate(1970, 1, 1))
            map[QStringLiteral("NotTransmittedFDDate")] = date.toString(QStringLiteral("yyyy.MM.dd"));
        break;
    case 1157:
        getCountersTotal(map, QStringLiteral("FN"));
        break;
    case 1194:
        getCountersTotal(map, QStringLiteral("Shift"));
        break;
    case 1209:
        // A code that formatVersions does not list leaves FDVer out of the map: 4 gives 1.2, while
        // 1 gives no key.
        if (const unsigned version = m_library.readInt(fptr::TagValue); formatVersions.contains(version))
            map[QStringLiteral("FDVer")] = formatVersions[version];
        break;
    default:
        readField(map, tag, fields);
    }
}

// The key grows from level to level: Shift, then ShiftIncome for tag 1129, then ShiftIncomeSumCash
// for tag 1136 inside it. Each inner level is read from within the handler of the outer one, while
// the tag to be opened is the current one.
void Atol::getCountersTotal(QVariantMap &map, const QString &prefix)
{
    static const QMap<unsigned, QString> operations
        = {{1129, "Income"}, {1130, "IncomeReturn"}, {1131, "Expense"}, {1132, "ExpenseReturn"}};
    // Passed down as a table because corrections have other tags for the same fields: SumVAT20 is
    // 1139 here and 1151 there.
    static const Field vatSums[] = {
        {1139, "SumVAT20", Field::AmountText},  {1140, "SumVAT10", Field::AmountText},
        {1141, "SumVAT120", Field::AmountText}, {1142, "SumVAT110", Field::AmountText},
        {1143, "SumVAT0", Field::AmountText},   {1183, "SumVATNoVAT", Field::AmountText},
    };

    readStructuredTag([&](unsigned tag) {
        if (operations.contains(tag))
            getOperationCounterSums(map, prefix + operations[tag], vatSums);
        else if (tag == 1133)
            getCorrectionCounters(map, prefix + QLatin1String("Corr"));
        else if (tag == 1134)
            map[prefix + QLatin1String("ReceiptsAmount")] = m_library.readInt(fptr::TagValue);
    });
}

// The prefix already ends in Corr, which keeps these keys apart from those of receipts: tag 1151
// inside 1145 gives ShiftCorrIncomeSumVAT20, not ShiftIncomeSumVAT20.
void Atol::getCorrectionCounters(QVariantMap &map, const QString &prefix)
{
    static const QMap<unsigned, QString> operations
        = {{1145, "Income"}, {1146, "Expense"}, {1232, "IncomeReturn"}, {1233, "ExpenseReturn"}};
    static const Field fields[] = {
        {1148, "CorrAmountSelf", Field::Number}, {1149, "CorrAmountOrder", Field::Number},
        {1151, "SumVAT20", Field::AmountText},   {1152, "SumVAT10", Field::AmountText},
        {1153, "SumVAT120", Field::AmountText},  {1154, "SumVAT110", Field::AmountText},
        {1155, "SumVAT0", Field::AmountText},    {1184, "SumVATNoVAT", Field::AmountText},
    };

    readStructuredTag([&](unsigned tag) {
        if (operations.contains(tag))
            getOperationCounterSums(map, prefix + operations[tag], fields);
        else if (tag == 1144)
            map[prefix + QLatin1String("ReceiptsAmount")] = m_library.readInt(fptr::TagValue);
    });
}

/// Receipts and corrections count their payments under the same tags, and the rest under `ownFields`.
void Atol::getOperationCounterSums(QVariantMap &map, const QString &prefix, std::span<const Field> ownFields)
{
    static const Field fields[] = {
        {1135, "ReceiptsAmount", Field::Number},        {1136, "SumCash", Field::AmountText},
        {1138, "SumElectronically", Field::AmountText}, {1201, "SumGeneral", Field::AmountText},
        {1218, "SumPrepaid", Field::AmountText},        {1219, "SumCredit", Field::AmountText},
        {1220, "SumOther", Field::AmountText},
    };

    // Both tables are tried for each tag, so they must have no tag in common, or one value would
    // be stored under two names.
    readStructuredTag([&](unsigned tag) {
        readField(map, tag, fields, prefix);
        readField(map, tag, ownFields, prefix);
    });
}

} // namespace veskfp
