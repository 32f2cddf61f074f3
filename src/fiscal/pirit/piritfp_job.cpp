/*
 * Runs the claimed job by sending its requests one at a time and deciding from each reply whether
 * to go on, retry or abort. The first entry of m_job.requests is the one under way; it leaves the
 * list only when it is known to be done. sendStep() asks, onStepReply() or onBarcodeReply()
 * judges, and stepDone() moves on. If the result of a closing is in doubt, the status is polled,
 * and for a fiscal document the storage's last document may have to decide. The job ends in
 * finalize(), which empties m_job and posts the outcome.
 */
#include "piritfp.h"

#include "post.h"

#include <utility>

namespace veskfp
{

using namespace pirit;

// Compared with a strict "greater than": an open document is still polled at a pollCount of 100
// and given up at 101.
constexpr int pollLimit = 100;
// Lost polls add up over the whole closing; a good poll in between does not reset the count.
constexpr int lostPollLimit = 3;
/// For all attempts at one barcode together, in milliseconds.
constexpr int barcodeTime = 10000;
constexpr int narrowestBarcode = 2;

bool PiritFP::Job::isReceipt() const
{
    return isSilent() || operation == Operations::PrintFiscalReceipt
        || operation == Operations::PrintFiscalReturnReceipt;
}

bool PiritFP::beginJob(Operations operation)
{
    // The refused operation gets its own failure signal, and m_job is left alone, so the running
    // job goes on undisturbed.
    if (m_job.operation != Operations::Idle) {
        qCCritical(VeskPiritFPLogCat, "PiritFP: Another document is under way");
        postOutcome(operation, false);
        return false;
    }
    m_job.operation = operation;
    return true;
}

void PiritFP::runReceipt(const OperationParams &params, const Request &printSetting, const QList<Request> &documents)
{
    // The reply comes on a later turn of the event loop, so the lambda holds copies of the
    // requests. Only NotRegistered lets the receipt be sent. Registered reports success without
    // sending it a second time, and Unknown fails with InDoubt set.
    ask(receiptInfo(StorageInfo::LastDocument), inquiryPatience, [=, this](const Reply &reply) {
        const auto earlierTry = m_unconfirmedReceipts.begin(params, lastDocument(reply));
        if (earlierTry == UnconfirmedReceipts::Outcome::NotRegistered)
            return runJob(printSetting, documents);
        if (earlierTry == UnconfirmedReceipts::Outcome::Unknown)
            m_job.printStatus |= PrintStatus::InDoubt;
        finalize(earlierTry == UnconfirmedReceipts::Outcome::Registered);
    });
}

void PiritFP::runJob(const Request &printSetting, const QList<Request> &documents)
{
    m_job.requests << printSetting << documents;
    sendStep();
}

void PiritFP::sendStep()
{
    // The request stays at the head of the list, since onStepReply() reads its command from there.
    const Request request = m_job.requests.first();
    if (request.command != Command::PrintBarcode)
        return ask(request, documentPatience, [this](const Reply &reply) { onStepReply(reply); });

    // A deadline that is still "forever" marks the first try. Later tries get only what is left: a
    // refusal after 3 s leaves 7000 ms for the next.
    if (m_job.barcodeDeadline.isForever())
        m_job.barcodeDeadline.setRemainingTime(barcodeTime);
    ask(request, {int(m_job.barcodeDeadline.remainingTime()), 0},
        [this](const Reply &reply) { onBarcodeReply(reply); });
}

void PiritFP::onStepReply(const Reply &reply)
{
    if (reply.ok())
        return stepDone();
    const Command command = m_job.requests.first().command;
    // Running out of paper counts as doubt although the reply is intact, because the step may have
    // been carried out all the same. This matters only for opening and closing a document; other
    // steps just abort.
    const bool inDoubt = !reply.intact() || reply.refusedWith(OutOfPaper);
    if (inDoubt && command == Command::CloseDocument) {
        m_job.closing = {.outOfPaper = reply.refusedWith(OutOfPaper)};
        return checkReceiptStatus();
    }
    if (inDoubt && command == Command::OpenDocument)
        m_documentOpen = true; // for all we know
    if (command == Command::OpenDocument || command == Command::CloseDocument)
        qCInfo(VeskPiritFPLogCat, "PiritFP: error opening or closing document");
    abortJob();
}

// The registrar refuses a code that is wider than its paper.
void PiritFP::onBarcodeReply(const Reply &reply)
{
    if (reply.ok())
        return stepDone();
    // Only a clear refusal within an open document is retried; after a lost reply the code may
    // already be on the paper. A width of 4 is tried as 4, 3 and 2, and a refusal at 2 aborts.
    if (!reply.intact() || !m_documentOpen || m_job.barcodeWidth <= narrowestBarcode) {
        qCCritical(VeskPiritFPLogCat, "PiritFP: Barcode printing error, cancelling");
        return abortJob();
    }
    qCWarning(VeskPiritFPLogCat, "PiritFP: Barcode printing error, retrying with lower width");
    --m_job.barcodeWidth;
    m_job.requests.first() = barcodeRequest();
    sendStep();
}

void PiritFP::completeStep()
{
    const Command command = m_job.requests.takeFirst().command;
    if (m_job.inFiscalDocument() && command == Command::OpenDocument)
        m_job.printStatus |= PrintStatus::FDOpened;
    // From here on the receipt must not be repeated, whatever becomes of the document that follows it.
    if (m_job.inFiscalDocument() && command == Command::CloseDocument)
        m_job.printStatus |= PrintStatus::FDClosed | PrintStatus::FDFiscalized;
}

void PiritFP::stepDone()
{
    completeStep();
    if (!m_job.requests.isEmpty())
        return sendStep();

    // These requests are only queued, and success is posted without waiting for them. They must
    // come before finalize(), which empties the job that both conditions read.
    if (m_job.isSilent())
        m_link.tell(startPrinting());
    if (m_job.isReceipt())
        logRegisteredDocument();
    finalize(true);
}

// The answer to the closing is lost, or the paper has ended, which it may do before or after the registration. Only the
// status tells whether the document is closed.
void PiritFP::checkReceiptStatus()
{
    ++m_job.closing.pollCount;
    // The port may have broken and been closed. If it cannot be opened again, the inquiry comes
    // back as lost and counts as a lost poll.
    m_link.open();
    ask(statusFlags(), inquiryPatience, [this](const Reply &reply) { onReceiptStatus(reply); });
}

void PiritFP::onReceiptStatus(const Reply &reply)
{
    const auto status = followStatus(reply);
    // A registrar that was switched off meanwhile has no open document either, whether it closed ours or dropped it.
    const bool telling = status && status->started;
    const bool closed = m_job.closing.confirmed || (telling && !status->documentOpen);
    // After the paper has run out, one telling status decides, whether the document is open or
    // closed. Otherwise an open document is polled again.
    if (closed || (telling && m_job.closing.outOfPaper))
        return endClosing(closed);
    if (telling && m_job.closing.pollCount > pollLimit) {
        qCCritical(VeskPiritFPLogCat, "PiritFP: Number of tries excedeed, canceling");
        return abortJob();
    }
    // A status without `started` ends the polling at once, while missing ones are counted up to
    // the limit. A fiscal document is then looked up in the storage; another job is aborted.
    if (!telling && (status || ++m_job.closing.lostPolls >= lostPollLimit))
        return m_job.inFiscalDocument() ? judgeReceipt() : abortJob();
    m_receiptStatusTimer.start();
}

void PiritFP::endClosing(bool closed)
{
    if (closed && (!m_job.closing.outOfPaper || m_job.isSilent()))
        return stepDone();
    // A printed receipt that was registered but ran out of paper still fails. Completing the step
    // first puts FDClosed and FDFiscalized into the status that goes out with the failure. A
    // silent receipt needs no paper and has gone on above.
    if (closed)
        completeStep();
    abortJob();
}

void PiritFP::judgeReceipt()
{
    ask(receiptInfo(StorageInfo::LastDocument), inquiryPatience, [this](const Reply &reply) {
        const auto outcome = m_unconfirmedReceipts.judge(lastDocument(reply));
        // Must be set before endClosing(), whose way to finalize() takes printStatus along.
        if (outcome == UnconfirmedReceipts::Outcome::Unknown)
            m_job.printStatus |= PrintStatus::InDoubt;
        endClosing(outcome == UnconfirmedReceipts::Outcome::Registered);
    });
}

/// Before a document that is no receipt.
void PiritFP::settleReceipts()
{
    // Callers need not wait for the answer: the link keeps the order, so this inquiry goes out
    // before the shift request queued after it.
    if (m_unconfirmedReceipts.isEmpty())
        return;
    ask(receiptInfo(StorageInfo::LastDocument), inquiryPatience,
        [this](const Reply &reply) { m_unconfirmedReceipts.settle(lastDocument(reply)); });
}

void PiritFP::abortJob()
{
    if (m_documentOpen)
        m_link.tell(cancelDoc());
    finalize(false);
}

void PiritFP::finalize(bool success)
{
    // The job is emptied before the outcome is posted, so whoever reacts to the signal can begin
    // the next operation.
    const Job job = std::exchange(m_job, {});
    postOutcome(job.operation, success, job.printStatus);
}

void PiritFP::postOutcome(Operations operation, bool success, PrintStatuses status)
{
    const auto log = [success](const char *name) {
        qCInfo(VeskPiritFPLogCat, "PiritFP: %s %s", name, success ? "success" : "failed");
    };
    switch (operation) {
    case Operations::Fiscalize:
        log("Fiscalize");
        return post(this, success ? &PiritFP::fiscalizeSuccess : &PiritFP::fiscalizeFailed);
    case Operations::FiscalizeReturn:
        log("Fiscalize return");
        return post(this, success ? &PiritFP::fiscalizeReturnSuccess : &PiritFP::fiscalizeReturnFailed);
    case Operations::PrintFiscalReceipt:
        log("Fiscal print");
        return success ? post(this, &PiritFP::printFiscalReceiptSuccess, {})
                       : post(this, &PiritFP::printFiscalReceiptFailed, status);
    case Operations::PrintFiscalReturnReceipt:
        log("Fiscal return print");
        return success ? post(this, &PiritFP::printFiscalReturnReceiptSuccess)
                       : post(this, &PiritFP::printFiscalReturnReceiptFailed, status);
    case Operations::PrintBarcode:
        log(success ? "barcode print" : "Barcode print");
        return post(this, success ? &PiritFP::printBarcodeSuccess : &PiritFP::printBarcodeFailed);
    case Operations::PrintTextLines:
        return post(this, success ? &PiritFP::printTextLinesSuccess : &PiritFP::printTextLinesFailed);
    default:
        break;
    }
}

void PiritFP::logRegisteredDocument()
{
    // None of these handlers touches m_job, so they may run after the job has ended or while
    // another one is under way.
    ask(statusFlags(), inquiryPatience, [this](const Reply &reply) { followStatus(reply); });
    ask(receiptInfo(StorageInfo::Shift), inquiryPatience, [](const Reply &reply) {
        if (reply.ok())
            logShiftInfo(reply);
    });
    ask(receiptInfo(StorageInfo::LastDocument), inquiryPatience, [](const Reply &reply) {
        if (reply.ok())
            logLastDocument(reply);
    });
}

} // namespace veskfp
