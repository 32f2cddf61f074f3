#include "piritfp.h"

#include "networktime.h"
#include "post.h"
#include "singleshot.h"

#include <QDateTime>

#include <utility>

using namespace std::chrono_literals;

namespace veskfp
{

using namespace pirit;

const QList<Argument> PiritFP::argsList = {
    {QStringLiteral("port"), QMetaType::QString, QStringLiteral("Device port"), true, {}},
    {QStringLiteral("baudrate"), QMetaType::Int, QStringLiteral("Device baudrate"), false, 57600},
    {QStringLiteral("password"), QMetaType::QString, QStringLiteral("Device password"), false, defaultPassword},
    {QStringLiteral("barcodeWidth"), QMetaType::Int, QStringLiteral("Barcode Width"), false, 6},
    {QStringLiteral("barcodeLength"), QMetaType::Int, QStringLiteral("Barcode Length"), false, 64},
    {QStringLiteral("printOpenShiftReport"), QMetaType::Bool, QStringLiteral("Printing on shift opening"), false, true},
    {QStringLiteral("printCloseShiftReport"), QMetaType::Bool, QStringLiteral("Printing on shift closing"), false,
     true},
    {QStringLiteral("printInitReport"), QMetaType::Bool, QStringLiteral("Printing on init"), false, false},
    {QStringLiteral("notCutReceipt"), QMetaType::Bool, QStringLiteral("Not cutting receipts"), false, false},
};

static DateAndTime currentDateAndTime()
{
    const QDateTime now = QDateTime::currentDateTime();
    return {now.toString(PiritFP::dateTemp), now.toString(PiritFP::timeTemp)};
}

PiritFP::PiritFP(const QVariantMap &args, QObject *parent)
    : VeskFiscalPrinter(parent)
{
    connectInternal();
    if (!Argument::validateArgs(args, argsList)) {
        qCCritical(VeskPiritFPLogCat, "PiritFP::PiritFP: Error creating processor");
        return;
    }
    const QVariantMap settings = Argument::values(args, argsList);
    m_link.configure(settings[QStringLiteral("port")].toString(), settings[QStringLiteral("baudrate")].toInt(),
                     settings[QStringLiteral("password")].toString());
    m_printOpenShiftReport = settings[QStringLiteral("printOpenShiftReport")].toBool();
    m_printCloseShiftReport = settings[QStringLiteral("printCloseShiftReport")].toBool();
    m_printInitReport = settings[QStringLiteral("printInitReport")].toBool();
    m_notCutReceipt = settings[QStringLiteral("notCutReceipt")].toBool();
    m_barcodeWidth = settings[QStringLiteral("barcodeWidth")].toInt();
    m_barcodeLength = settings[QStringLiteral("barcodeLength")].toInt();

    setUpSingleShot(m_receiptStatusTimer, "receiptStatusTimer", 100ms);
    connect(&m_receiptStatusTimer, &QTimer::timeout, this, &PiritFP::checkReceiptStatus);
    connect(&m_link, &Link::gotCommand, this, &PiritFP::gotCommand);
    m_valid = true;
}

// Only the refusal of an awaited request cancels a document. A late one might do so in the middle of its closing, and
// the status would then show a cancelled receipt just as it shows a registered one.
void PiritFP::ask(const Request &request, Patience patience, Link::Handler handler)
{
    m_link.ask(request, patience, [this, handler = std::move(handler)](const Reply &reply) {
        if (reply.refusedWith(WrongStatus))
            onWrongStatus();
        handler(reply);
    });
}

void PiritFP::gotCommand(const Reply &reply)
{
    if (reply.refusedWith(OutOfPaper)) {
        m_outOfPaper = true;
        qCCritical(VeskPiritFPLogCat, "Out of paper");
    }
    if (!logOutcome(reply) && m_job.operation != Operations::Idle)
        m_link.giveUp();
    else if (reply.command == Command::LastError)
        logLastError(reply);
    else if (reply.ok() && reply.command == Command::OpenDocument)
        m_documentOpen = true;
    else if (reply.ok() && (reply.command == Command::CloseDocument || reply.command == Command::CancelDocument))
        m_documentOpen = false;
    if (reply.ok() && reply.command == Command::CloseDocument)
        m_job.closing.confirmed = true;
}

void PiritFP::onWrongStatus()
{
    if (std::exchange(m_documentOpen, false)) {
        qCCritical(VeskPiritFPLogCat, "Wrong status, trying to cancel doc, check FITO");
        m_link.tell(cancelDoc());
        m_link.tell(startPrinting());
    } else {
        qCCritical(VeskPiritFPLogCat, "Wrong status, asking for more info");
        m_link.tell(lastError());
    }
}

std::optional<StatusFlags> PiritFP::followStatus(const Reply &reply)
{
    const auto status = readStatusFlags(reply);
    if (status) {
        m_started = status->started;
        m_documentOpen = status->documentOpen;
    }
    return status;
}

bool PiritFP::isConnected(const char *complaint) const
{
    if (!m_link.isOpen())
        qCCritical(VeskPiritFPLogCat, "PiritFP: %s", complaint);
    return m_link.isOpen();
}

void PiritFP::init()
{
    startWork([this](bool started) {
        if (!started)
            return post(this, &PiritFP::initFailed);
        ask(deviceInfo(), inquiryPatience, [this](const Reply &reply) {
            if (!reply.intact()) {
                qCCritical(VeskPiritFPLogCat, "PiritFP: No answer to init");
                return post(this, &PiritFP::initFailed);
            }
            m_isFM = readIsFM(reply);
            qCInfo(VeskPiritFPLogCat, "PiritFP: Init success");
            post(this, &PiritFP::initSuccess);
        });
    });
}

void PiritFP::startWork(const Done &done)
{
    m_link.open();
    if (!m_printInitReport)
        m_link.tell(stopPrinting());
    ask(startOfWork(currentDateAndTime()), inquiryPatience,
        [this, done](const Reply &reply) { onStartOfWork(reply, false, done); });
    if (!m_printInitReport)
        m_link.tell(startPrinting());
}

void PiritFP::onStartOfWork(const Reply &reply, bool clockWasSet, const Done &done)
{
    // After a power cut the kiosk's clock may be the wrong one, until the network sets it.
    if (reply.refusedWith(WrongDateTime) && networkTime() == NetworkTime::Awaited) {
        qCCritical(VeskPiritFPLogCat, "PiritFP: Datetime error, waiting for the network's time");
        return QTimer::singleShot(clockPause, this, [this, done] { startWork(done); });
    }
    if (reply.refusedWith(WrongDateTime) && !clockWasSet) {
        qCCritical(VeskPiritFPLogCat,
                   "PiritFP: Datetime error, changing FP's datetime to current datetime and trying again");
        const DateAndTime now = currentDateAndTime();
        m_link.tell(setDateTime(now));
        ask(startOfWork(now), inquiryPatience, [this, done](const Reply &again) { onStartOfWork(again, true, done); });
        return;
    }
    m_started = reply.ok();
    if (!m_started)
        qCCritical(VeskPiritFPLogCat, "PiritFP: %s", reply.intact() ? "Init error" : "No answer to init");
    done(m_started);
}

void PiritFP::requestDeviceInfo()
{
    post(this, &PiritFP::deviceInfoResult, {MarkingSupport::None});
}

// The manager calls init() only once and opens no document while the status is bad. So a line that has come back, a
// registrar that was switched off and a document that was left open are all mended here or never.
void PiritFP::selfMaintenance()
{
    qCInfo(VeskPiritFPLogCat, "PiritFP: Self maintenance");
    if (std::exchange(m_outOfPaper, false))
        return post(this, &PiritFP::selfMaintenanceError);
    if (m_link.isOpen() && m_started)
        return cancelLeftDocument();
    startWork([this](bool started) { started ? cancelLeftDocument() : post(this, &PiritFP::selfMaintenanceError); });
}

void PiritFP::cancelLeftDocument()
{
    if (!m_documentOpen)
        return post(this, &PiritFP::selfMaintenanceSuccess);
    ask(cancelDoc(), documentPatience, [this](const Reply &reply) {
        // A wrong status says that there was nothing left to cancel.
        const bool gone = reply.ok() || reply.refusedWith(WrongStatus);
        post(this, gone ? &PiritFP::selfMaintenanceSuccess : &PiritFP::selfMaintenanceError);
    });
}

void PiritFP::printReceipt(const OperationParams &)
{
    qCInfo(VeskPiritFPLogCat, "PiritFP: Print receipt not implemented");
    post(this, &PiritFP::printReceiptSuccess);
}

void PiritFP::printTemplateDocument(const OperationParams &)
{
    qCInfo(VeskPiritFPLogCat, "PiritFP::printTemplateDocument: Unsupported");
    post(this, &PiritFP::printTemplateDocumentFailed);
}

void PiritFP::validateMark(const OperationParams &)
{
    qCCritical(VeskPiritFPLogCat, "PiritFP::validateMark: Marking is not supported");
    emit validateMarkFailed();
}

void PiritFP::clearMarkingTable()
{
    qCCritical(VeskPiritFPLogCat, "PiritFP::clearMarkingTable: Marking is not supported");
}

} // namespace veskfp
