/*
 * Builds the list of registrar requests for each receipt, text or barcode and hands it to the job
 * runner. A public method claims the single job with beginJob() or beginReceipt(), makes its
 * checks and then passes on the whole list. Receipts go through runReceipt(), which first asks
 * what became of earlier tries, while text and barcodes go straight to runJob(). Once the job is
 * claimed, a method that stops early must call finalize(), which frees the job and reports the
 * failure.
 */
#include "piritfp.h"

#include "receiptsums.h"
#include "registeredline.h"

namespace veskfp
{

using namespace pirit;

static QList<Request> receiptDocument(DocumentType type, const OperationParams &params, CloseFlags flags)
{
    QList<Request> requests = {startDoc(type)};
    for (const Position &position : params.positions)
        requests << preRegisterPosition(position);
    return requests << paymentInput(params.payments) << endDoc(flags);
}

static QList<Request> serviceDocument(const QList<Request> &lines, CloseFlags flags = CloseFlags::Cut)
{
    return QList<Request>{startDoc(DocumentType::Service)} << lines << endDoc(flags);
}

static QList<Request> textLinesOf(const QVariantMap &templateArgs)
{
    return printInDoc(templateArgs.value(QStringLiteral("textLines")).toStringList());
}

static bool addsUp(const OperationParams &params)
{
    for (const Position &position : params.positions) {
        // One position without a unit price refuses the whole receipt, before the totals are
        // compared.
        if (!hasUnitPrice(position)) {
            qCCritical(VeskPiritFPLogCat, "PiritFP: No unit price for an amount of 0: %s",
                       qUtf8Printable(position.name));
            return false;
        }
    }
    // Both totals are decimals with two places and must match exactly: 150.00 against 149.99
    // cancels the receipt.
    const dec::decimal<2> sum = positionsTotal(params.positions);
    const dec::decimal<2> paid = fiscalTotal(params.payments);
    qCDebug(VeskPiritFPLogCat) << "final sum" << sum.hundredths();
    qCDebug(VeskPiritFPLogCat) << "final paysum" << paid.hundredths();
    if (sum != paid)
        qCCritical(VeskPiritFPLogCat, "PiritFP: Payment is unequal to sum, cancelling operation");
    return sum == paid;
}

// True means that the job is claimed and the caller must run it. False means that the failure has
// already been posted, by beginJob() or by finalize(), so the caller just returns.
bool PiritFP::beginReceipt(Operations operation, const OperationParams &params, const char *notConnected)
{
    if (!beginJob(operation))
        return false;
    if (params.payments.isEmpty())
        qCCritical(VeskPiritFPLogCat, "PiritFP: Payment info required");
    else if (isConnected(notConnected) && addsUp(params))
        return true;
    if (!m_job.isSilent()) // a printed receipt leaves printing on, whatever becomes of it
        m_link.tell(startPrinting());
    // This empties m_job, so isSilent() has to be asked before it.
    finalize(false);
    return false;
}

void PiritFP::fiscalize(const OperationParams &params)
{
    if (beginReceipt(Operations::Fiscalize, params, "Could not fiscalaze (not connected)"))
        runReceipt(params, stopPrinting(), receiptDocument(DocumentType::SilentSale, params, CloseFlags::Cut));
}

void PiritFP::fiscalizeReturn(const OperationParams &params)
{
    if (beginReceipt(Operations::FiscalizeReturn, params, "Could not fiscalaze return (not connected)"))
        runReceipt(params, stopPrinting(), receiptDocument(DocumentType::Return, params, CloseFlags::Cut));
}

void PiritFP::printFiscalReceipt(const OperationParams &params)
{
    if (!beginReceipt(Operations::PrintFiscalReceipt, params, "Could not print fiscal receipt (not connected)"))
        return;
    const QVariantMap &args = params.templateArgs;
    // With template arguments the receipt stays uncut, because a service document follows on the
    // same strip and decides about the cut. Arguments with m_notCutReceipt unset give a Sale
    // closed with ReceiptUncut, then a Service closed with Cut; no arguments give one Sale closed
    // with Cut.
    const bool cut = args.isEmpty() && !m_notCutReceipt;
    QList<Request> requests
        = receiptDocument(DocumentType::Sale, params, cut ? CloseFlags::Cut : CloseFlags::ReceiptUncut);
    if (!args.isEmpty())
        requests << serviceDocument(textLinesOf(args) + orderNumberLines(args),
                                    m_notCutReceipt ? CloseFlags::ServiceUncut : CloseFlags::Cut);
    runReceipt(params, startPrinting(), requests);
}

QList<Request> PiritFP::orderNumberLines(const QVariantMap &templateArgs) const
{
    const auto number = templateArgs.constFind(QStringLiteral("orderNum"));
    // Without the key no lines are added. An orderNum of 42 gives the heading and then "  42" in
    // large type.
    if (number == templateArgs.constEnd())
        return {};
    qCInfo(VeskPiritFPLogCat) << m_isFM;
    return printInDoc({QStringLiteral("Номер вашего заказа:")})
        + printInDoc({QStringLiteral("  ") + number->toString()},
                     m_isFM ? TextAttribute::LargeFM : TextAttribute::Large);
}

void PiritFP::printFiscalReturnReceipt(const OperationParams &params)
{
    if (!beginReceipt(Operations::PrintFiscalReturnReceipt, params,
                      "Could not print fiscal return receipt (not connected)"))
        return;
    // Unlike for a sale, only textLines count here: an orderNum alone adds no second document, and
    // the return is then cut itself.
    const QList<Request> lines = textLinesOf(params.templateArgs);
    QList<Request> requests
        = receiptDocument(DocumentType::Return, params, lines.isEmpty() ? CloseFlags::Cut : CloseFlags::ReceiptUncut);
    if (!lines.isEmpty())
        requests << serviceDocument(lines);
    runReceipt(params, startPrinting(), requests);
}

void PiritFP::printTextLines(const OperationParams &params)
{
    if (!beginJob(Operations::PrintTextLines))
        return;
    if (!isConnected("Could not print a string list (not connected)"))
        return finalize(false);
    if (params.textLines.isEmpty()) {
        qCCritical(VeskPiritFPLogCat, "PiritFP: Cannot print an empty list");
        return finalize(false);
    }
    runJob(startPrinting(), serviceDocument(printInDoc(params.textLines)));
}

void PiritFP::printBarcode(const OperationParams &params)
{
    if (!beginJob(Operations::PrintBarcode))
        return;
    if (!isConnected("Could not print barcode (not connected)"))
        return finalize(false);
    // The job keeps these values because a refused barcode is built again from them with a smaller
    // width. They must be set before barcodeRequest() is called below.
    m_job.barcodeType = params.barcodeType;
    m_job.barcode = params.barcode;
    m_job.barcodeWidth = m_barcodeWidth;
    QList<Request> requests = {startDoc(DocumentType::Barcode)};
    requests << printInDoc({params.header}) << barcodeRequest() << printInDoc({params.footer})
             << endDoc(CloseFlags::Cut);
    runJob(startPrinting(), requests);
}

Request PiritFP::barcodeRequest() const
{
    // The width comes from m_job, not from m_barcodeWidth, so a retry picks up the value that
    // onBarcodeReply() has just lowered.
    return barcodeSend(m_job.barcodeType, m_job.barcode, m_job.barcodeWidth, m_barcodeLength);
}

} // namespace veskfp
