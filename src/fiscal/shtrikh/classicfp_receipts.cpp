/*
 * Registers sales and returns, either with printing suppressed or on paper. Both ways first
 * compare the payments with the positions, then ask m_unconfirmedReceipts about an earlier try,
 * and only when that was not registered fill and close a new receipt. The order towards the device
 * is check type, positions, payment sum, FNCloseCheckEx. The steps share one library object that
 * keeps its inputs between calls, so each sets what its method will read.
 */
#include "classicfp.h"

#include "receiptsums.h"
#include "registeredline.h"

#include <algorithm>
#include <functional>

namespace veskfp
{

void ClassicFP::fiscalize(const OperationParams &params)
{
    if (createElectronicReceipt(params, Direction::Sale))
        emit fiscalizeSuccess();
    else
        emit fiscalizeFailed();
}

void ClassicFP::fiscalizeReturn(const OperationParams &params)
{
    if (createElectronicReceipt(params, Direction::Return))
        emit fiscalizeReturnSuccess();
    else
        emit fiscalizeReturnFailed();
}

void ClassicFP::printFiscalReceipt(const OperationParams &params)
{
    const PrintStatuses status = createPrintedReceipt(params, Direction::Sale);
    // Success needs the paper. A receipt that was registered but not printed ends as a failure,
    // and its status carries FDFiscalized so that the receiver can tell the two apart.
    if (status & PrintStatus::FDPrinted)
        emit printFiscalReceiptSuccess({});
    else
        emit printFiscalReceiptFailed(status);
}

void ClassicFP::printFiscalReturnReceipt(const OperationParams &params)
{
    const PrintStatuses status = createPrintedReceipt(params, Direction::Return);
    if (status & PrintStatus::FDPrinted)
        emit printFiscalReturnReceiptSuccess();
    else
        emit printFiscalReturnReceiptFailed(status);
}

bool ClassicFP::createElectronicReceipt(const OperationParams &params, Direction direction)
{
    // Checked before the device is asked for anything, so a wrong sum leaves no trace there.
    const std::optional<dec::decimal<2>> total = paymentCheck(params);
    if (!total)
        return false;
    const Outcome earlierTry = m_unconfirmedReceipts.begin(params, lastDocument());
    // Registered answers true without a second receipt, and Unknown answers false without sending
    // anything, since a new receipt could register the same sale twice. Only NotRegistered goes
    // on.
    if (earlierTry != Outcome::NotRegistered)
        return earlierTry == Outcome::Registered;
    if (!fillReceipt(params, direction, *total))
        return false;
    // Printing is off only while the receipt is closed. It is switched on again whatever the
    // outcome, or later documents would stay without paper.
    suppressPrinting(true);
    // Unknown counts as a failure here, as the bool cannot express doubt.
    const bool registered = closeReceipt() == Outcome::Registered;
    suppressPrinting(false);
    if (registered)
        logLastDocument();
    return registered;
}

/// Gives how far the receipt has got. One that stays open is cancelled by the self-maintenance.
PrintStatuses ClassicFP::createPrintedReceipt(const OperationParams &params, Direction direction)
{
    // True here when an earlier attempt to switch printing on again was not taken by the device;
    // this repeats it before a receipt that needs paper.
    if (m_printingSuppressed)
        suppressPrinting(false);
    const std::optional<dec::decimal<2>> total = paymentCheck(params);
    if (!total)
        return {};
    Outcome outcome = m_unconfirmedReceipts.begin(params, lastDocument());
    // When the earlier try turns out to be registered, filling, order data and closing are
    // skipped, and the code goes straight on to see whether the paper came out.
    if (outcome == Outcome::NotRegistered) {
        if (!fillReceipt(params, direction, *total))
            return {};
        if (direction == Direction::Sale)
            printOrderData(params.templateArgs);
        outcome = closeReceipt();
    }
    if (outcome == Outcome::NotRegistered)
        return PrintStatus::FDOpened;
    if (outcome == Outcome::Unknown)
        return PrintStatus::FDOpened | PrintStatus::InDoubt;

    const PrintStatuses registered = PrintStatus::FDOpened | PrintStatus::FDFiscalized;
    // The answer of the wait is not used; the device state read afterwards decides. If that state
    // is not between documents, the caller still learns that the receipt is fiscalized.
    m_library->WaitForPrinting();
    if (!isPrintSuccessed())
        return registered;
    logLastDocument();
    return registered | PrintStatus::FDClosed | PrintStatus::FDPrinted | PrintStatus::PostfiscalPrinted;
}

/// Sends the positions, of which the first opens the receipt, and prepares the payment.
bool ClassicFP::fillReceipt(const OperationParams &params, Direction direction, dec::decimal<2> total)
{
    const int checkType = direction == Direction::Return ? 2 : 0;
    m_library->Set_CheckType(checkType);
    // Read back before any position is sent, because a return registered under the wrong type
    // would count as a sale.
    if (const int taken = m_library->Get_CheckType(); taken != checkType) {
        qCCritical(logCategory, "%s: Failed to set check type. Get_CheckType: %i != %i", m_make.name, taken, checkType);
        return false;
    }
    for (const Position &position : params.positions) {
        if (!registerPosition(position, direction)) {
            // Earlier positions may already stand in the open receipt, so one refusal cancels it
            // whole instead of leaving a part of the sale.
            m_library->SysAdminCancelCheck();
            qCCritical(logCategory, "%s::createReceipt: Position registration error", m_make.name);
            return false;
        }
    }
    // The whole total goes through one setter, however many payments make it up. It is passed in
    // hundredths: 150.50 becomes 15050.
    std::invoke(m_setPaymentSum, m_library, total.hundredths());
    return true;
}

/// The sum that is paid; nothing when it is not that of the positions.
std::optional<dec::decimal<2>> ClassicFP::paymentCheck(const OperationParams &params)
{
    if (params.payments.isEmpty()) {
        qCCritical(logCategory, "%s: Payment info required", m_make.name);
        return {};
    }
    if (params.positions.isEmpty()) {
        qCCritical(logCategory, "%s: Positions list is empty", m_make.name);
        return {};
    }
    const dec::decimal<2> sum = positionsTotal(params.positions);
    const dec::decimal<2> paid = fiscalTotal(params.payments);
    qCDebug(logCategory, "final sum %s", qUtf8Printable(sum.toString()));
    qCDebug(logCategory, "final paysum %s", qUtf8Printable(paid.toString()));
    // Both sides are decimals with two places, so the comparison is exact and a difference of 0.01
    // already rejects the receipt.
    if (sum != paid) {
        qCCritical(logCategory, "%s: Payment is unequal to sum, cancelling operation", m_make.name);
        return {};
    }
    return paid;
}

bool ClassicFP::registerPosition(const Position &position, Direction direction)
{
    const bool marked = position.fiscalData.marked == MarkingType::OSU;
    // Without a quantity there is no line to register; the false below makes fillReceipt cancel
    // the receipt.
    const std::optional<RegisteredLine> line = registeredLine(position, marked);
    if (!line) {
        qCCritical(logCategory, "%s: Could not register position without a quantity (%s)", m_make.name,
                   qUtf8Printable(position.name));
        return false;
    }
    // A position comes with a sum that divides by its amount; only a measure brings another divisor.
    if (!marked || position.fiscalData.tag2108 <= 0)
        return registerLine(position, *line, direction);
    // One position may become several lines that together give its exact sum. Each part carries
    // the name, tax and marking data of the position, and all_of stops at the first one refused.
    const QList<RegisteredLine> parts = linesAddingUpTo(position.sum(), *line);
    return std::all_of(parts.begin(), parts.end(),
                       [&](const RegisteredLine &part) { return registerLine(position, part, direction); });
}

bool ClassicFP::registerLine(const Position &position, const RegisteredLine &line, Direction direction)
{
    const FiscalData &data = position.fiscalData;
    const bool marked = data.marked == MarkingType::OSU;
    m_library->Set_Department(1);
    m_library->Set_Quantity(line.quantity.toDouble());
    m_library->Set_Price(line.price.hundredths());
    m_library->Set_Summ1Enabled(false);
    m_library->Set_TaxValueEnabled(false);
    m_library->Set_Tax1(taxFromDec(position.tax));
    m_library->Set_PaymentTypeSign(4); // full settlement
    // The library keeps what it was given for the line before, so an unmarked one says that it is none.
    m_library->Set_MeasureUnit(marked ? data.tag2108 : 0);
    m_library->Set_DivisionalQuantity(false);
    m_library->Set_MCOSUSign(marked);
    m_library->Set_PaymentItemSign(data.tag1212);
    m_library->Set_StringForPrinting(position.name.toStdString());
    m_library->Set_ItemStatus(marked ? plannedItemStatus(data, direction == Direction::Return) : 0);
    m_library->Set_BarCode(marked ? data.tag2000.toStdString() : std::string());
    // For a position a sale is 1, for the receipt 0.
    m_library->Set_CheckType(direction == Direction::Return ? 2 : 1);
    // The marking code belongs to the line just registered, so it is sent after FNOperation has
    // passed and before the next line. An unmarked line is complete without it.
    return passes(m_library->FNOperation(), "FNOperation") && (!marked || sendMarkingCode(data));
}

bool ClassicFP::sendMarkingCode(const FiscalData &data)
{
    if (!passes(m_library->FNSendItemBarcode(), "FNSendItemBarcode"))
        return false;
    const std::pair<int, QString> tags[]
        = {{1262, data.tag1262}, {1263, data.tag1263}, {1264, data.tag1264}, {1265, data.tag1265}};
    // Number, type and value are set anew for each tag before it is sent. The first refusal ends
    // the loop, fails the line and so cancels the receipt.
    for (const auto &[tag, value] : tags) {
        m_library->Set_TagNumber(tag);
        m_library->Set_TagType(7);
        m_library->Set_TagValueStr(value.toStdString());
        if (const int result = m_library->FNSendTagOperation()) {
            qCCritical(logCategory, "%i result: %i, description: %s", tag, result,
                       m_library->Get_ResultCodeDescription().c_str());
            return false;
        }
    }
    return true;
}

/// A method that has answered with an error has still worked when one of three readings of its result says so.
bool ClassicFP::passes(int result, const char *method)
{
    // An answer of 0 skips the loop. Otherwise the result code is read up to three times and the
    // first 0 ends it: readings of 5 and 0 pass after the second, while 5, 5 and 5 fail, and the
    // last of them is logged.
    for (int reading = 0; result != 0 && reading < 3; ++reading)
        result = m_library->Get_ResultCode();
    if (result != 0)
        qCCritical(logCategory, "%s result: %i, description: %s", method, result,
                   m_library->Get_ResultCodeDescription().c_str());
    return result == 0;
}

int ClassicFP::taxFromDec(dec::decimal<2> rate)
{
    // Pairs of rate and tax group. The makes differ only in the last two: 22 gives group 11 on
    // ShtrikhFP and 1 on RRElectro, where it shares the group of 20.
    const std::pair<int, int> groups[] = {
        {-1, 0},
        {20, 1},
        {10, 2},
        {0, 3},
        {120, 5},
        {110, 6},
        {5, 7},
        {7, 8},
        {105, 9},
        {107, 10},
        {22, m_make.vat22Group},
        {122, m_make.vat122Group},
    };
    for (const auto &[percent, group] : groups) {
        if (dec::decimal<2>(percent) == rate)
            return group;
    }
    qCCritical(logCategory, "%s: Unsupported tax value: %s", m_make.name, qUtf8Printable(rate.toString()));
    return 0;
}

void ClassicFP::suppressPrinting(bool suppress)
{
    m_library->Set_DeviceFunctionNumber(0);
    m_library->Set_ValueOfFunctionInteger(suppress);
    const bool taken = m_library->SetDeviceFunction() == 0;
    // Remembers suppression whenever it cannot be ruled out. If switching it off fails, suppress
    // is false and taken is false, which gives true, and the next printed receipt tries again.
    m_printingSuppressed = suppress || !taken;
}

void ClassicFP::printOrderData(const QVariantMap &templateArgs)
{
    const std::pair<const char *, QString> numbers[] = {
        {"Номер заказа:", templateArgs.value(QStringLiteral("orderNum")).toString()},
        {"Номер локатора:", templateArgs.value(QStringLiteral("locatorNum")).toString()},
    };
    for (const auto &[label, number] : numbers) {
        // An empty number drops its label as well. The results of these prints are not looked at,
        // so order data that does not come out does not stop the receipt.
        if (number.isEmpty())
            continue;
        m_library->Set_StringForPrinting(label);
        m_library->PrintWideString();
        m_library->Set_StringForPrinting(number.toStdString());
        m_library->PrintWideString();
    }
    const QStringList lines = templateArgs.value(QStringLiteral("textLines")).toStringList();
    for (const QString &line : lines) {
        m_library->Set_StringForPrinting(line.toStdString());
        m_library->PrintString();
    }
    // Clears the last order line, which the library would otherwise still hold when the receipt is
    // closed.
    m_library->Set_StringForPrinting({});
}

ClassicFP::Outcome ClassicFP::closeReceipt()
{
    if (m_library->FNCloseCheckEx() == 0)
        return Outcome::Registered;
    // Logged before judge() is called, because lastDocument() runs another method and the
    // description belongs to the latest one.
    qCCritical(logCategory, "%s::createReceipt: FNCloseCheckEx error: %s", m_make.name,
               m_library->Get_ResultCodeDescription().c_str());
    return m_unconfirmedReceipts.judge(lastDocument()); // only the answer may have been lost
}

bool ClassicFP::isPrintSuccessed()
{
    const State state = readState();
    qCDebug(logCategory, "Mode after print: %i, submode: %i", state.mode, state.submode);
    qCDebug(logCategory, "Printing %s", state.betweenDocuments() ? "finished" : "failed");
    return state.betweenDocuments();
}

/// 0 when the device does not tell it.
unsigned ClassicFP::lastDocument()
{
    m_library->Set_ShowTagNumber(true);
    // The number is read only after the method has succeeded, as otherwise the getter could give
    // that of an earlier call.
    return m_library->FNGetDocumentAsString() == 0 ? m_library->Get_DocumentNumber() : 0;
}

void ClassicFP::logLastDocument()
{
    // Has to come first: lastDocument() fetches the document whose text the next line reads. With
    // debug logging off, qCDebug evaluates no arguments and the device is not asked at all.
    qCDebug(logCategory, "Last document number: %u", lastDocument());
    qCDebug(logCategory, "Document as string: %s", m_library->Get_StringForPrinting().c_str());
}

} // namespace veskfp
