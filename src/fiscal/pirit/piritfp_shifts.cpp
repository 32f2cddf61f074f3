/*
 * Checks the device, reads the shift state, opens and closes shifts and prints the X-report. None
 * of this claims m_job: the methods put their requests straight into the link's queue and post a
 * signal when the reply is in or lost. They rely on the queue's order, for instance to switch
 * printing off before a shift request and on again after it.
 */
#include "piritfp.h"

#include "enumname.h"
#include "networktime.h"
#include "post.h"

namespace veskfp
{

using namespace pirit;

/// Logs one step of the status check and passes its verdict on.
static bool verdict(const Reply &reply, bool good, const char *ifLost, const char *ifBad, const char *ifGood)
{
    // `good` alone is the result. The reply only picks the text of a failure: ifBad for an intact
    // reply, ifLost for a lost or corrupt one.
    if (good)
        qCDebug(VeskPiritFPLogCat, "PiritFP: %s", ifGood);
    else
        qCCritical(VeskPiritFPLogCat, "PiritFP: %s", reply.intact() ? ifBad : ifLost);
    return good;
}

// Three inquiries run in a chain: status flags, storage, printer. A bad step does not end the
// chain, so the log shows each fault; goodSoFar carries the verdict along. Bad flags with a good
// storage and printer still end in UnfixableError.
void PiritFP::statusCheck()
{
    if (!isConnected("Could not get shift state (no connection)"))
        return post(this, &PiritFP::statusCheckFinished, DeviceStatus::NotConnected);
    ask(statusFlags(), inquiryPatience, [this](const Reply &reply) {
        // A closed or expired shift is no fault: the manager opens and closes shifts only on a healthy device.
        const auto status = followStatus(reply);
        // A document left open counts as a fault here, just like a fatal flag or work not started.
        const bool good = status && !status->fatal && status->started && !status->documentOpen;
        checkStorage(
            verdict(reply, good, "didn't get a response to status flags", "status flags bad", "status flags ok"));
    });
}

void PiritFP::checkStorage(bool goodSoFar)
{
    ask(receiptInfo(StorageInfo::State), inquiryPatience, [this, goodSoFar](const Reply &reply) {
        const bool good = verdict(reply, readStorageOk(reply), "Didn't get a response to printing",
                                  "FN bad, check warning flags", "Printing ok");
        checkPrinter(good && goodSoFar);
    });
}

void PiritFP::checkPrinter(bool goodSoFar)
{
    ask(printerState(), inquiryPatience, [this, goodSoFar](const Reply &reply) {
        const bool good
            = verdict(reply, readPrinterOk(reply), "Didn't get a response to printing", "Printing bad", "Printing ok");
        post(this, &PiritFP::statusCheckFinished, good && goodSoFar ? DeviceStatus::OK : DeviceStatus::UnfixableError);
    });
}

void PiritFP::shiftStateCheck()
{
    if (!isConnected("Could not get shift state (no connection)"))
        return post(this, &PiritFP::shiftStateCheckFinished, ShiftState::Error);
    ask(statusFlags(), inquiryPatience, [this](const Reply &reply) {
        // Without a usable status the shift of a default StatusFlags is posted, so the caller gets
        // an answer in either case.
        const ShiftState shift = followStatus(reply).value_or(StatusFlags()).shift;
        qCDebug(VeskPiritFPLogCat, "PiritFP: Current shift state: %s", enumName(shift));
        post(this, &PiritFP::shiftStateCheckFinished, shift);
    });
}

void PiritFP::report(const Request &request, Signal success, Signal failure)
{
    ask(request, documentPatience,
        [this, success, failure](const Reply &reply) { post(this, reply.ok() ? success : failure); });
}

void PiritFP::shiftOpen(const OperationParams &)
{
    if (!isConnected("Could not open shift (no connection)"))
        return post(this, &PiritFP::shiftOpenFailed);
    // Unconfirmed receipts are looked up first, while the storage's last document is still the one
    // from before the shift request.
    settleReceipts();
    // The registrar has run on by itself since it was started, perhaps from a wrong time.
    if (networkTime() == NetworkTime::Kept)
        startWork([this](bool) { openShiftNow(); });
    else
        openShiftNow();
}

// Kept apart from shiftOpen() because it may run later, as the callback of startWork(). The result
// of that call is ignored: the shift is opened either way.
void PiritFP::openShiftNow()
{
    if (!m_printOpenShiftReport)
        m_link.tell(stopPrinting());
    report(openShift(), &PiritFP::shiftOpenSuccess, &PiritFP::shiftOpenFailed);
    // Queued right away, but sent only when the reply to the opening is in or given up, as the
    // link sends nothing while it waits. Printing therefore comes back on after a failure too.
    if (!m_printOpenShiftReport)
        m_link.tell(startPrinting());
}

void PiritFP::shiftClose(const OperationParams &)
{
    if (!isConnected("Could not close shift (no connection)"))
        return post(this, &PiritFP::shiftCloseFailed);
    settleReceipts();
    if (!m_printCloseShiftReport)
        m_link.tell(stopPrinting());
    closeShiftAfter(shiftCounters());
}

// The counters only go to the log, so one that cannot be read does not keep the shift open.
void PiritFP::closeShiftAfter(QList<int> counters)
{
    if (counters.isEmpty()) {
        report(closeShift(), &PiritFP::shiftCloseSuccess, &PiritFP::shiftCloseFailed);
        if (!m_printCloseShiftReport)
            m_link.tell(startPrinting());
        return;
    }
    const int counter = counters.takeFirst();
    ask(shiftInfoZero(counter), inquiryPatience, [this, counter, counters](const Reply &reply) {
        // A counter that fails empties the list, so the rest are skipped: if the second of three
        // fails, the third is not asked for and the closing goes out next.
        closeShiftAfter(logShiftCounter(counter, reply) ? counters : QList<int>());
    });
}

void PiritFP::printXReport()
{
    if (!isConnected("Could not print X-report (not connected)"))
        return post(this, &PiritFP::printXReportFailed);
    // The setting goes first, so that the report is printed even if printing was off.
    m_link.tell(startPrinting());
    report(xReport(), &PiritFP::printXReportSuccess, &PiritFP::printXReportFailed);
}

} // namespace veskfp
