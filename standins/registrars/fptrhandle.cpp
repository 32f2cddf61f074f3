/*
 * Carries out the commands of a driver whose inputs and results are numbered parameters. The
 * caller sets inputs and runs a command; run() checks the connection and the rules, lets act() do
 * the work on the Registrar, and leaves the results to be fetched. Inputs last for one command,
 * while settings, readings and mark results live on in the handle. Records are read one by one
 * under the id of a reading. A marking code that needs a check has to pass through begin and poll
 * before a receipt line can use it.
 */
#include "fptrhandle.h"

#include "fptrrules.h"

#include <utility>

using Kind = Registrar::Kind;

// The library finds a device again by itself: the handle stays open while the device is away.
int FptrHandle::run(const QByteArray &command)
{
    const bool applies = command == "apply_single_settings";
    // The device is told of the command first, even if it is refused below. When settings are
    // applied it gets those in place of the inputs.
    const Registrar::Fault fault = m_device.begin({command, applies ? m_settings : m_inputs});
    bool success = false;
    if (applies)
        success = fault == Registrar::Fault::None;
    else if (command == "close")
        success = std::exchange(m_opened, false);
    else if ((m_opened || command == "open") && fptrrules::accepts(command, m_inputs))
        success = m_device.perform(fault, [&] { return m_results.clear(), act(command); });
    // A failed command leaves no results, not even those it had filled in before it failed.
    if (!success)
        m_results.clear();
    // Inputs go after a failure as well, so a caller that tries again must set them anew.
    m_inputs.clear();
    // An unplugged device explains any failure; otherwise it counts as a refusal.
    m_errorCode = success ? 0 : m_device.plugged ? 1 : 2;
    return success ? 0 : -1;
}

QString FptrHandle::errorDescription() const
{
    // Indexed by the error code, so the order must stay that of 0, 1 and 2 in run().
    return QStringList{"Ошибок нет", "Устройство отказалось выполнить эту команду", "Нет связи"}[m_errorCode];
}

bool FptrHandle::answer(const fptrrecords::Record &results)
{
    // Replaces the results as a whole. The return value of true lets an action end with its
    // answer.
    m_results = results;
    return true;
}

bool FptrHandle::act(const QByteArray &command)
{
    Registrar &device = m_device;
    // Apart from apply_single_settings and close, which run() handles, each command needs an
    // entry: a missing one yields an empty function, which throws when called. The actions that
    // end in a comma and true succeed whatever value they stored.
    const QMap<QByteArray, std::function<bool()>> actions = {
        {"open", [&] { return m_opened = true; }},
        {"operator_login", [&] { return !input(1021).toString().isEmpty(); }},
        {"query_data", [&] { return queryDevice(); }},
        {"fn_query_data", [&] { return queryStorage(); }},
        {"read_model_flags",
         [&] {
             return answer({{65736, true}});
         }},
        {"read_device_setting",
         [&] {
             return answer({{65651, device.deviceSettings.value(input(65650).toInt())}});
         }},
        {"write_device_setting",
         [&] { return device.deviceSettings[input(65650).toInt()] = input(65651).toInt(), true; }},
        {"open_shift", [&] { return device.openShift(); }},
        {"report", [&] { return report(); }},
        {"process_json",
         [&] {
             // The same id carries the request in and the totals out, which works because inputs
             // and results are separate maps.
             return answer({{65645, fptrrecords::jsonTotals(device, input(65645).toString().contains("Overall"))}});
         }},
        {"open_receipt",
         [&] { return device.beginReceipt(input(65545) == 2 ? Kind::Return : Kind::Sale, input(65572).toBool()); }},
        {"registration", [&] { return registerLine(); }},
        {"payment", [&] { return pay(); }},
        {"close_receipt", [&] { return device.closeReceipt(); }},
        {"cancel_receipt", [&] { return device.cancelDocument(); }},
        {"check_document_closed",
         [&] {
             // The two can differ: a document may be closed while its printing is still pending.
             return answer({{65644, !device.documentOpen()}, {65709, !device.printPending}});
         }},
        {"continue_print", [&] { return device.continuePrint(); }},
        {"util_form_tlv",
         [&] {
             // Packs the four tags into one value, which begin_read_records can take apart again
             // as kind 6.
             return answer(
                 {{65624,
                   fptrrecords::block(
                       {{1262, input(1262)}, {1263, input(1263)}, {1264, input(1264)}, {1265, input(1265)}})}});
         }},
        {"begin_nonfiscal_document", [&] { return beginTextDocument(); }},
        {"end_nonfiscal_document", [&] { return device.hasPaper && std::exchange(device.textDocumentOpen, false); }},
        {"print_text", [&] { return device.print(input(65536).toString()); }},
        {"print_pixel_buffer", [&] { return input(65584).toInt() > 0 && device.print("[picture]"); }},
        {"print_barcode",
         [&] { return device.print((input(65577) == 11 ? "[QR " : "[EAN-13 ") + input(65576).toString() + "]"); }},
        {"print_cliche", [&] { return device.print("[cliche]"); }},
        {"begin_read_records", [&] { return beginReading(); }},
        {"read_next_record", [&] { return readNextRecord(); }},
        {"end_read_records", [&] { return m_readings.remove(input(65764).toString()) > 0; }},
        {"check_marking_code_validations_ready",
         [&] {
             // Ready when no check is under way or when the last one has its result.
             return answer({{65850, m_markPollsLeft.value_or(0) == 0}});
         }},
        {"begin_marking_code_validation", [&] { return beginMarkCheck(); }},
        {"get_marking_code_validation_status", [&] { return pollMarkCheck(); }},
        {"accept_marking_code", [&] { return m_markPollsLeft == 0 && endMarkCheck(); }},
        {"decline_marking_code", [&] { return m_markPollsLeft == 0 && endMarkCheck(); }},
        {"cancel_marking_code_validation", [&] { return endMarkCheck(); }},
        {"clear_marking_code_validation_result", [&] { return m_markResults.clear(), true; }},
    };
    return actions[command]();
}

bool FptrHandle::queryDevice()
{
    const auto &receipt = m_device.openReceipt;
    switch (input(65587).toInt()) {
    case 0:
        // The receipt kind is 0 for none, 1 for a sale and 2 for a return; open_receipt likewise
        // takes 2 for a return.
        return answer({{65594, m_device.hasPaper},
                       {65602, 576},
                       {65872, m_device.documentOpen() || m_device.printPending},
                       {65545,
                        !receipt                          ? 0
                            : receipt->kind == Kind::Sale ? 1
                                                          : 2}});
    case 14:
        return answer({{65592, int(m_device.shift)}});
    case 16:
        // A text, so that the leading zeros survive.
        return answer({{65559, "00100000000001"}});
    case 17:
        return answer({{65603, "Stand-in"}, {65604, "1.0"}});
    }
    return false;
}

bool FptrHandle::queryStorage()
{
    switch (input(65622).toInt()) {
    case 5:
        // The count is also the number of the latest document, since beginReading() numbers them
        // from 1.
        return answer({{65598, m_device.storage.size()}});
    case 7:
        return answer({{65627, 120}});
    case 9:
        return answer({{1048, "ООО «Ресторан»"}});
    }
    return false;
}

bool FptrHandle::report()
{
    static const QMap<int, QString> printed = {{1, "[X report]"}, {23, "[missing reports]"}};
    const int kind = input(65546).toInt();
    // An input that was not set reads as 0 too and would close the shift if the rules let it
    // through.
    if (kind == 0)
        return m_device.closeShift();
    return printed.contains(kind) && !m_device.documentOpen() && m_device.print(printed[kind]);
}

static qint64 hundredths(const QVariant &wholeUnits)
{
    return qRound64(wholeUnits.toDouble() * 100);
}

bool FptrHandle::registerLine()
{
    const qint64 price = hundredths(input(65632));
    // A sum that the caller gives is taken as it is. Otherwise price and quantity both count in
    // hundredths and a half rounds up: 12.50 * 0.33 is (1250 * 33 + 50) / 100 = 413.
    const qint64 sum
        = input(65634).isValid() ? hundredths(input(65634)) : (price * hundredths(input(65633)) + 50) / 100;
    // The mark is checked first, so that a line with a wrong one does not reach the receipt.
    return (!input(65760).isValid() || takesMark())
        && m_device.addLine({input(65631).toString(), price, input(65633).toDouble(), sum, m_inputs});
}

/// A code stands for one piece, or for a measure. Only one that is sold after a scan needs no check before the receipt.
bool FptrHandle::takesMark() const
{
    // Without an open receipt the line is judged as a sale.
    const bool isReturn = m_device.openReceipt && m_device.openReceipt->kind == Kind::Return;
    const bool isMeasured = input(65851).toInt() > 0;
    const bool isScanned = !isReturn && !input(1260).isValid();
    // The status is 1 for a sale and 3 for a return, plus one by measure: a measured return needs
    // 4. A sale without 1260 must bring 15 as its check result; any other line must repeat the
    // result stored for its code, and -1 stands in where there is none.
    return (isMeasured || input(65633) == 1.0) && input(65846) == (isReturn ? 3 : 1) + int(isMeasured)
        && input(65852) == 0 && input(65886) == (isScanned ? 15 : m_markResults.value(input(65760).toString(), -1));
}

bool FptrHandle::pay()
{
    // Payments add up, so a receipt can be paid in several parts.
    if (m_device.openReceipt)
        m_device.openReceipt->paid += hundredths(input(65565));
    return bool(m_device.openReceipt);
}

bool FptrHandle::beginTextDocument()
{
    if (m_device.documentOpen() || !m_device.hasPaper)
        return false;
    return m_device.textDocumentOpen = true;
}

bool FptrHandle::beginReading()
{
    static const QMap<Kind, int> documentKinds
        = {{Kind::ShiftOpening, 2}, {Kind::Sale, 3}, {Kind::Return, 3}, {Kind::ShiftClosing, 5}};

    QList<fptrrecords::Record> records;
    const int kind = input(65668).toInt();
    const int number = input(65598).toInt();
    // Numbers start at 1 while the storage starts at 0, hence the bounds and the subtraction
    // below.
    if (kind == 1 && number >= 1 && number <= m_device.storage.size()) {
        const Registrar::Document &document = m_device.storage.at(number - 1);
        records = fptrrecords::ofDocument(m_device, document);
        m_results[65697] = documentKinds[document.kind];
    } else if (kind == 6) {
        records = fptrrecords::ofBlock(input(65624).toByteArray());
    } else if (kind == 7) {
        records = fptrrecords::ofCounters(m_device, input(65816) == 1);
        // The first record holds values for the caller at once and is not part of the reading. The
        // assignment replaces all results, so the id has to be added after it.
        m_results = records.takeFirst();
    } else {
        return false;
    }
    // The counter keeps ids distinct, so several readings can be open side by side.
    const QString id = QStringLiteral("reading-%1").arg(++m_readingCount);
    m_readings[id] = records;
    m_results[65764] = id;
    return true;
}

bool FptrHandle::readNextRecord()
{
    const auto reading = m_readings.find(input(65764).toString());
    // Takes the record out, so a reading can be gone through once. Its end shows as a failed
    // command, just like an unknown id; the empty reading stays until end_read_records.
    return reading != m_readings.end() && !reading->isEmpty() && answer(reading->takeFirst());
}

bool FptrHandle::beginMarkCheck()
{
    // A check must come before the receipt, and a running one is not replaced. One that has its
    // result but was neither accepted nor declined gives way.
    if (m_device.openReceipt || m_markPollsLeft > 0)
        return false;
    m_markInCheck = input(65760).toString();
    // The count has three states: empty for no check, above 0 for one in progress, and 0 for one
    // that has its result.
    m_markPollsLeft = m_device.markPollsNeeded;
    return true;
}

bool FptrHandle::pollMarkCheck()
{
    // Tests for the empty state, not for 0, so polling again after the end repeats the result.
    if (!m_markPollsLeft)
        return false;
    // With 2 polls needed, the first leaves 1 and answers false, and the second leaves 0 and
    // brings the result.
    m_markPollsLeft = std::max(0, *m_markPollsLeft - 1);
    if (m_markPollsLeft > 0)
        return answer({{65850, false}});
    // Kept under the code for takesMark(). Accepting, declining or cancelling does not remove it;
    // clear_marking_code_validation_result does.
    m_markResults[m_markInCheck] = m_device.markResult;
    return answer({{65850, true}, {65886, m_device.markResult}});
}

bool FptrHandle::endMarkCheck()
{
    // Empties the count and succeeds if there was a check to end. Accepting and declining first
    // require a count of 0, whereas cancelling works at any stage.
    return std::exchange(m_markPollsLeft, {}).has_value();
}
