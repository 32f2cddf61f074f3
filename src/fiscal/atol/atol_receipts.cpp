/*
 * Registers sale and return receipts on the fiscal device, electronic or on paper. The entry
 * points differ only in the operation they pass to runReceipt, which keeps it in
 * m_currentOperation; isReturn and isElectronic steer the later steps by it. The order is fixed:
 * ask whether an earlier try has registered the receipt, check the marking codes, open, register
 * the positions, pay and close. Progress gathers in m_printStatus, so a failed run still tells how
 * far the receipt got. An electronic receipt ends there, while a printed one goes on to the order
 * data of a sale and the cliche.
 */
#include "atol.h"

#include "atoltax.h"
#include "receiptsums.h"
#include "registeredline.h"

namespace veskfp
{

void Atol::fiscalize(const OperationParams &params)
{
    runReceipt(AtolOperation::Fiscalize, params, "Atol: Could not fiscalaze");
}

void Atol::fiscalizeReturn(const OperationParams &params)
{
    runReceipt(AtolOperation::FiscalizeReturn, params, "Atol: Could not fiscalaze return");
}

void Atol::printFiscalReceipt(const OperationParams &params)
{
    runReceipt(AtolOperation::PrintFiscalReceipt, params, "Atol: Could not print fiscal receipt");
}

void Atol::printFiscalReturnReceipt(const OperationParams &params)
{
    runReceipt(AtolOperation::PrintFiscalReturnReceipt, params, "Atol: Could not print fiscal return receipt");
}

/// A marking code goes with one piece, so each whole marked piece gets a line of its own. The lines add up to the one
/// that they were.
static QList<Position> withMarkedPiecesApart(const QList<Position> &positions)
{
    const dec::decimal<2> one(1);
    QList<Position> apart;
    for (Position rest : positions) {
        // Only a whole number of pieces is split: 3.00 is 300 hundredths and passes, 2.50 leaves
        // 50 and stays one line. A tag2108 of -1 counts as pieces too, because unitOf later turns
        // it into 0.
        const bool inWholePieces = rest.fiscalData.marked != MarkingType::None && rest.fiscalData.tag2108 <= 0
            && rest.amount.hundredths() % 100 == 0;
        while (inWholePieces && rest.amount > one) {
            Position piece = rest;
            piece.amount = one;
            // The share is worked out anew from what is left and the last piece takes the
            // remainder, so rounding loses nothing: 10.00 over 3 pieces gives 3.33, leaves 6.67
            // for the other 2, and the sums still make 10.00.
            piece.sumWithDiscount = rest.sumWithDiscount / rest.amount;
            apart.append(piece);
            rest.amount -= one;
            rest.sumWithDiscount -= piece.sumWithDiscount;
        }
        apart.append(rest);
    }
    return apart;
}

// `params` is a copy: events are handled while marking codes are checked, and one of them may change the caller's.
void Atol::runReceipt(AtolOperation operation, OperationParams params, const char *loginComplaint)
{
    // Set before anything else, since the steps down to the single position ask isReturn and
    // isElectronic.
    m_currentOperation = operation;
    // Split once, up front: mark results are matched to positions by index and the total is summed
    // over the same list.
    params.positions = withMarkedPiecesApart(params.positions);
    if (!params.payments.isEmpty())
        qCWarning(VeskAtolLogCat, "Atol: Not supporting payment info");
    const bool success = login() ? createReceiptFiscal(params) : fail(loginComplaint);
    if (success && isElectronic())
        getFNDocumentHandler();
    else
        finalize(success);
}

bool Atol::isReturn() const
{
    return m_currentOperation == AtolOperation::FiscalizeReturn
        || m_currentOperation == AtolOperation::PrintFiscalReturnReceipt;
}

bool Atol::isElectronic() const
{
    return m_currentOperation == AtolOperation::Fiscalize || m_currentOperation == AtolOperation::FiscalizeReturn;
}

// False does not mean that nothing was registered: a printed receipt whose order data or cliche
// failed is already registered. FDClosed and FDFiscalized in m_printStatus tell that case apart.
bool Atol::createReceiptFiscal(const OperationParams &params)
{
    if (params.positions.isEmpty()) {
        qCCritical(VeskAtolLogCat, "Atol: Positions list is empty");
        return false;
    }
    if (!registerReceipt(params))
        return false;

    const bool printed = checkDocumentClosed();
    if (printed)
        qCInfo(VeskAtolLogCat, "Last fiscal document number: %u", lastDocument());
    // An electronic receipt is complete once it is registered. A fiscal printer tells its failure without a status, so
    // the kiosk would take the sale for not registered.
    if (isElectronic())
        return true;
    if (!printed || (!isReturn() && !printOrderData(params.templateArgs)) || !printCliche())
        return false;
    m_printStatus |= PrintStatus::FDPrinted | PrintStatus::PostfiscalPrinted;
    return true;
}

// The outcome of an earlier try comes first, so that a repeated call does not register the receipt
// twice. Registered returns true without opening a receipt, Unknown returns false and marks the
// doubt, and only NotRegistered goes on to a new one.
bool Atol::registerReceipt(const OperationParams &params)
{
    const auto earlierTry = m_unconfirmedReceipts.begin(params, lastDocument());
    if (earlierTry != UnconfirmedReceipts::Outcome::NotRegistered)
        return isRegistered(earlierTry);

    // Marks are checked before the receipt is opened, so a refused code leaves no open receipt to
    // cancel.
    const std::optional<QList<unsigned>> markResults = checkMarkedPositions(params.positions);
    if (!markResults || !openReceipt(params.receiptDeliveryAddress))
        return false;
    if (!isElectronic() && m_settings.orderNumInsideReceipt && !printOrderNumbers(params.templateArgs))
        return false;
    // If a position fails, closeReceipt is not reached: registerPositions has by then tried to
    // cancel the receipt.
    return registerPositions(params.positions, *markResults) && closeReceipt(positionsTotal(params.positions));
}

static bool hasOsuTags(const FiscalData &data)
{
    // A null and an empty QString compare equal, so this one search finds tags that were never set
    // and tags set to empty text.
    return data.tag1023 != dec::decimal<2>()
        && !QStringList{data.tag2000, data.tag1262, data.tag1263, data.tag1264, data.tag1265}.contains(QString());
}

/// The check result of each position; nothing when one of them may not be registered.
std::optional<QList<unsigned>> Atol::checkMarkedPositions(const QList<Position> &positions)
{
    // Each position adds exactly one result, 0 if it is unmarked, because registerPositions pairs
    // the two lists by index.
    QList<unsigned> results;
    for (const Position &position : positions) {
        const FiscalData &data = position.fiscalData;
        if (data.marked == MarkingType::OSU && !hasOsuTags(data)) {
            qCCritical(VeskAtolLogCat, "Atol: Marked position tags pre-validation failed");
            return {};
        }
        if (data.marked == MarkingType::None) {
            results.append(0);
        } else if (data.marked == MarkingType::Permissive && !isReturn()) {
            results.append(fptr::validMarkingCode); // checked when the guest scanned it
        } else if (const std::optional<unsigned> result = validateMarkingCode(data, isReturn())) {
            results.append(*result);
        } else {
            m_library.run(FptrLibrary::ClearMarkingCodeValidationResult);
            return {};
        }
    }
    return results;
}

bool Atol::openReceipt(const QString &receiver)
{
    m_library.setInt(fptr::ReceiptKind, isReturn() ? fptr::ReturnReceipt : fptr::SaleReceipt);
    if (isElectronic()) {
        m_library.setBool(fptr::Electronic, true);
        m_library.setStr(fptr::ReceiverTag, receiver.isEmpty() ? m_settings.defaultReceiptReceiver : receiver);
    }
    if (!m_library.run(FptrLibrary::OpenReceipt)) {
        qCCritical(VeskAtolLogCat, "Atol: Failed to open receipt");
        return false;
    }
    qCDebug(VeskAtolLogCat, "Atol: Receipt opened");
    m_printStatus |= PrintStatus::FDOpened;
    return true;
}

// The first refused position ends the receipt. FDClosed without FDFiscalized then stands for a
// cancelled receipt; if cancelling fails too, FDOpened is left without FDClosed.
bool Atol::registerPositions(const QList<Position> &positions, const QList<unsigned> &markResults)
{
    for (int i = 0; i < positions.size(); ++i) {
        if (registerPosition(positions[i], markResults[i]))
            continue;
        qCCritical(VeskAtolLogCat, "Atol: Error registering positions");
        if (cancelReceipt()) {
            qCInfo(VeskAtolLogCat, "Atol: Receipt cancelled");
            m_printStatus |= PrintStatus::FDClosed;
        } else {
            qCCritical(VeskAtolLogCat, "Atol: Failed to cancel receipt");
        }
        return false;
    }
    return true;
}

static unsigned unitOf(const FiscalData &data)
{
    if (data.tag2108 != -1)
        return data.tag2108;
    qCWarning(VeskAtolLogCat, "Got invalid fiscal unit type (%i), setting to 0", data.tag2108);
    return 0;
}

// The refusals made here come before the first parameter is set, so they leave nothing in the
// library for the next command to take.
bool Atol::registerPosition(const Position &position, unsigned markResult)
{
    qCDebug(VeskAtolLogCat) << position;
    const FiscalData &data = position.fiscalData;
    const bool marked = data.marked != MarkingType::None;
    // withMarkedPiecesApart has already brought larger whole amounts down to 1, so this catches
    // amounts such as 0.50, 1.50 or 0.
    if (marked && data.tag2108 == 0 && position.amount != dec::decimal<2>(1)) {
        qCCritical(VeskAtolLogCat, "Atol: Could not register marked position with amount != 1.0 (%s)",
                   qUtf8Printable(position.amount.toString()));
        return false;
    }
    const std::optional<RegisteredLine> line = registeredLine(position, marked);
    if (!line) {
        qCCritical(VeskAtolLogCat, "Atol: Could not register position without a quantity (%s)",
                   qUtf8Printable(position.name));
        return false;
    }
    // A null tax has two meanings: with noVAT it is expected and LineTax is left out, otherwise no
    // AtolTax fits the rate and the position is refused.
    const AtolTax *tax = m_settings.noVAT ? nullptr : AtolTax::taxFromDec(position.tax);
    if (!tax && !m_settings.noVAT)
        return false;

    // First of all: the command that forms it takes every parameter that has been set.
    if (data.marked == MarkingType::OSU)
        m_library.setBytes(fptr::IndustryRequisiteTag, createIndustryProp(data));
    if (marked) {
        m_library.setStr(fptr::MarkingCode, data.tag2000);
        setMarkingCodeStatus(data, isReturn());
        m_library.setInt(fptr::MarkingCheckResult, markResult);
        m_library.setInt(fptr::MarkingMode, 0);
    }
    m_library.setInt(fptr::ItemSignTag, data.tag1212);
    m_library.setStr(fptr::LineName, registeredName(position));
    m_library.setDouble(fptr::LineQuantity, line->quantity.toDouble());
    // At a price of 33.33 for 3 units the product is 99.99, so a paid sum of 100.00 has to be sent
    // as LineSum beside the price.
    m_library.setDouble(fptr::LinePrice, line->price.toDouble());
    // The rounded price of a litre, times the litres, may miss what the guest has paid.
    if (position.hasDiscount || line->price * line->quantity != position.sum())
        m_library.setDouble(fptr::LineSum, position.sum().toDouble());
    // The discount is the gap between the full price and the sum paid: 2 units at a full price of
    // 50.00 and a sum of 90.00 give 10.00.
    if (position.hasDiscount)
        m_library.setDouble(fptr::LineDiscount, (line->fullPrice * line->quantity - position.sum()).toDouble());
    if (tax)
        m_library.setInt(fptr::LineTax, tax->type);
    m_library.setInt(fptr::LineUnit, unitOf(data));
    return run(FptrLibrary::Registration, "Atol: Could not register position");
}

// UtilFormTlv leaves the formed bytes in TagValue, where they are read before another command
// runs.
QByteArray Atol::createIndustryProp(const FiscalData &fiscalData)
{
    m_library.setStr(fptr::AuthorityTag, fiscalData.tag1262);
    m_library.setStr(fptr::RegulationDateTag, fiscalData.tag1263);
    m_library.setStr(fptr::RegulationNumberTag, fiscalData.tag1264);
    m_library.setStr(fptr::RequisiteValueTag, fiscalData.tag1265);
    if (!run(FptrLibrary::UtilFormTlv, "Atol: Build tag 1260 failed"))
        return {};
    return m_library.readBytes(fptr::TagValue);
}

// A failed CloseReceipt does not settle the matter: judge gets the number of the last document as
// it is now, while begin was given the number from before the receipt was opened.
bool Atol::closeReceipt(dec::decimal<2> total)
{
    // A payment that the device has not taken shows when it refuses to close the receipt.
    m_library.setInt(fptr::PaymentKind, 1);
    m_library.setDouble(fptr::PaymentSum, total.toDouble());
    m_library.run(FptrLibrary::Payment);

    // Unfinished checks are only logged and do not hold up the closing.
    m_library.run(FptrLibrary::CheckMarkingCodeValidationsReady);
    if (!m_library.readBool(fptr::MarkingCheckFinished))
        qCInfo(VeskAtolLogCat, "Atol: We have unfinished validations");

    // It may be registered although the answer was lost or the paper ran out.
    return isRegistered(run(FptrLibrary::CloseReceipt, "AtolFP: Failed to close receipt")
                            ? UnconfirmedReceipts::Outcome::Registered
                            : m_unconfirmedReceipts.judge(lastDocument()));
}

/// Puts it down in the status as well.
bool Atol::isRegistered(UnconfirmedReceipts::Outcome outcome)
{
    // The flags are the same whether this run or an earlier try registered the receipt.
    // NotRegistered adds none, so the status keeps what the steps before have put there.
    if (outcome == UnconfirmedReceipts::Outcome::Registered)
        m_printStatus |= PrintStatus::FDClosed | PrintStatus::FDFiscalized;
    else if (outcome == UnconfirmedReceipts::Outcome::Unknown)
        m_printStatus |= PrintStatus::InDoubt;
    return outcome == UnconfirmedReceipts::Outcome::Registered;
}

bool Atol::printOrderData(const QVariantMap &templateArgs)
{
    if (m_settings.printDataInNonFiscalDoc)
        m_library.run(FptrLibrary::BeginNonfiscalDocument);
    const QStringList lines = templateArgs.value(QStringLiteral("textLines")).toStringList();
    for (const QString &line : lines) {
        if (!insertTextToDocument({line}))
            return fail("AtolFP: Could not create fiscal receipt");
    }
    // With orderNumInsideReceipt set, registerReceipt has printed the numbers already; the check
    // keeps them from appearing twice.
    if (!m_settings.orderNumInsideReceipt && !printOrderNumbers(templateArgs))
        return false;
    if (m_settings.printDataInNonFiscalDoc)
        m_library.run(FptrLibrary::EndNonfiscalDocument);
    return true;
}

// An empty or missing number is skipped and counts as success. The locator is tried only if the
// order number did not fail.
bool Atol::printOrderNumbers(const QVariantMap &templateArgs)
{
    const QString order = templateArgs.value(QStringLiteral("orderNum")).toString();
    const QString locator = templateArgs.value(QStringLiteral("locatorNum")).toString();
    return (order.isEmpty() || printNumber(QStringLiteral("НОМЕР ВАШЕГО ЗАКАЗА"), order))
        && (locator.isEmpty() || printNumber(QStringLiteral("НОМЕР ВАШЕГО ЛОКАТОРА"), locator));
}

} // namespace veskfp
