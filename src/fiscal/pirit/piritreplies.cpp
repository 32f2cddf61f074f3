#include "piritreplies.h"

#include <QMap>

#include <span>

namespace veskfp::pirit
{

struct Flag {
    uint bit;
    QtMsgType level;
    const char *text;
};

static const Flag fatalFlags[] = {
    {0x01, QtCriticalMsg, "Wrong NVR checksum"},
    {0x02, QtCriticalMsg, "Wrong config checksum"},
    {0x04, QtCriticalMsg, "No connection to fiscal accumulator"},
    {0x20, QtCriticalMsg, "Not authorized"},
    {0x40, QtInfoMsg, "fiscal accumulator fatal error"},
};

enum CurrentFlag : uint { NotStarted = 0x001, ShiftOpen = 0x004, ShiftExpired = 0x008 };

static const Flag currentFlags[] = {
    {NotStarted, QtInfoMsg, "Did not init"},
    {0x002, QtInfoMsg, "Nonfiscal mode"},
    {ShiftOpen, QtInfoMsg, "Shift is open"},
    {ShiftExpired, QtInfoMsg, "Shift is open for more than 24 h"},
    {0x010, QtInfoMsg, "Fiscal accumulator archive is closed"},
    {0x020, QtInfoMsg, "Fiscal accumulator unregistered"},
    {0x080, QtInfoMsg, "Last attempt to close shift has failed"},
    {0x200, QtInfoMsg, "Control tape error"},
};

static const Flag printerFlags[] = {
    {0x01, QtCriticalMsg, "Printer not ready"},    {0x02, QtCriticalMsg, "No paper"},
    {0x04, QtCriticalMsg, "Printer isn't closed"}, {0x08, QtCriticalMsg, "Cutter error"},
    {0x80, QtCriticalMsg, "Printer not ready"},
};

static const Flag storageWarnings[] = {
    {0x01, QtWarningMsg, "Less than 3 days left for FN"},
    {0x02, QtWarningMsg, "Less than 30 days left for FN"},
    {0x08, QtWarningMsg, "OFD data exchange timeout"},
};

static const Flag storageFaults[] = {
    {0x04, QtCriticalMsg, "FN memory limit"},
    {0x80, QtCriticalMsg, "FN critical error"},
};

/// Without a text where the one who asked tells more.
static const struct {
    Command command;
    const char *success = nullptr;
    const char *failure = nullptr;
} outcomes[] = {
    {Command::StatusFlags, "Status inquiry success", "Status inquiry error"},
    {Command::ShiftCounters, nullptr, "Info request error"},
    {Command::DeviceInfo},
    {Command::PrinterState},
    {Command::LastError},
    {Command::StartOfWork},
    {Command::PrintSetting, "Printing changing success", "Printing changing error"},
    {Command::SetDateTime, "Datetime changing success", "Datetime changing error"},
    {Command::XReport, "X-report success", "X-report error"},
    {Command::CloseShift, "Shift close success", "Shift close error"},
    {Command::OpenShift, "Shift opening success", "Shift opening error"},
    {Command::OpenDocument, "Document opening success", "Document opening error"},
    {Command::CloseDocument, "Document closing success", "Document closing error"},
    {Command::CancelDocument, "Document cancel success", "Document cancel error, full restart/fito check adviced"},
    {Command::PrintText, "Text printing success", "Text printing error"},
    {Command::PrintBarcode, "Barcode printing success"},
    {Command::RegisterPosition, "Position registration success", "Position registration error"},
    {Command::Subtotal, "Subtotal success", "Subtotal error"},
    {Command::Payment, "Payment registered", "Payment registration error"},
    {Command::StorageInfo, nullptr, "Info request error"},
};

static const QMap<int, const char *> counterTexts = {
    {3, "income: %s"},
    {4, "income operations: %s"},
    {5, "refund: %s"},
    {6, "refund operations: %s"},
    {10, "income taxes: tax20: %s, tax10: %s, notax: %s, tax0: %s,tax120: %s tax110: %s"},
    {11, "refund taxes: tax20: %s, tax10: %s, notax: %s, tax0: %s,tax120: %s tax110: %s"},
    {18,
     "corrections: %s, cash income correction sum: %s, card income correction sum: %s, cash expenditure correction "
     "sum: %s, card expenditure correction sum: %s"},
};

static void log(QtMsgType level, const char *text)
{
    if (!text)
        return;
    if (level == QtCriticalMsg)
        qCCritical(VeskPiritFPLogCat, "PiritFP: %s", text);
    else if (level == QtWarningMsg)
        qCWarning(VeskPiritFPLogCat, "PiritFP: %s", text);
    else
        qCInfo(VeskPiritFPLogCat, "PiritFP: %s", text);
}

/// Gives those of the bits that the table knows.
static uint logFlags(uint bits, std::span<const Flag> table)
{
    uint known = 0;
    for (const Flag &flag : table) {
        if (bits & flag.bit) {
            log(flag.level, flag.text);
            known |= flag.bit;
        }
    }
    return known;
}

/// Each "%s" stands for the next field after the first, which only echoes the request.
static void logFields(const char *text, const Reply &reply)
{
    const QByteArrayList pieces = QByteArray(text).replace("%s", "%").split('%');
    QByteArray line = pieces.first();
    for (int i = 1; i < pieces.size(); ++i)
        line += reply.field(i) + pieces[i];
    log(QtInfoMsg, line);
}

static std::optional<uint> numberField(const Reply &reply, int index)
{
    bool ok = false;
    const uint value = reply.field(index).toUInt(&ok);
    return ok ? std::optional(value) : std::nullopt;
}

static void logDocumentState(uint type, uint status)
{
    static const char *const types[] = {"document is closed", "service document", "receipt", "return receipt"};
    static const char *const statuses[]
        = {"document closed", "document is open", "first subtotal passed", "second subtotal passed, time for payment",
           "Payment finished, time to close the document"};
    if (type < std::size(types))
        log(QtInfoMsg, types[type]);
    else
        log(QtWarningMsg, "unexpected document type");
    if (status < std::size(statuses))
        log(QtInfoMsg, statuses[status]);
    else
        log(QtWarningMsg, "unexpected document status");
}

std::optional<StatusFlags> readStatusFlags(const Reply &reply)
{
    const auto fatal = numberField(reply, 0);
    const auto current = numberField(reply, 1);
    const auto document = numberField(reply, 2);
    if (!reply.ok() || !fatal || !current || !document)
        return {};

    if (*fatal)
        log(QtCriticalMsg, "fiscal printer has fatal error flags and won't work");
    logFlags(*fatal, fatalFlags);
    if (!(logFlags(*current, currentFlags) & ShiftOpen))
        log(QtInfoMsg, "Shift is not open");
    const uint documentType = *document & 0x0F;
    logDocumentState(documentType, *document >> 4);

    ShiftState shift = *current & ShiftOpen ? ShiftState::Opened : ShiftState::Closed;
    if (*current & ShiftExpired)
        shift = ShiftState::Expired;
    return StatusFlags{*fatal != 0, !(*current & NotStarted), shift, documentType != 0};
}

bool readPrinterOk(const Reply &reply)
{
    return reply.intact() && (reply.data.isEmpty() || !logFlags(quint8(reply.data.front()), printerFlags));
}

bool readStorageOk(const Reply &reply)
{
    if (!reply.ok() || !reply.field(0).endsWith('2'))
        return false;
    logFields("FN state: %s, current doc state: %s, warning flags: %s", reply);
    const uint flags = numberField(reply, 3).value_or(0);
    const uint warnings = logFlags(flags, storageWarnings);
    logFlags(flags, storageFaults);
    return flags == warnings;
}

bool readIsFM(const Reply &reply)
{
    const bool isFM = reply.data.mid(3, 1) != "8";
    qCInfo(VeskPiritFPLogCat, "Is FM: %s", isFM ? "true" : "false");
    return isFM;
}

bool logOutcome(const Reply &reply)
{
    for (const auto &outcome : outcomes) {
        if (outcome.command == reply.command) {
            log(reply.ok() ? QtInfoMsg : QtCriticalMsg, reply.ok() ? outcome.success : outcome.failure);
            return true;
        }
    }
    log(QtCriticalMsg, "Unexpected answer");
    return false;
}

void logLastError(const Reply &reply)
{
    if (numberField(reply, 1).value_or(0))
        log(QtCriticalMsg, "Extra info on last error, code: " + reply.field(1));
    else
        log(QtCriticalMsg, "No extra info on last error");
}

void logShiftInfo(const Reply &reply)
{
    logFields("Shift №: %s, is shift open: %s, receipt № in shift: %s", reply);
}

void logLastDocument(const Reply &reply)
{
    const auto dotted = [](const QByteArray &digits) {
        return QByteArrayList{digits.mid(0, 2), digits.mid(2, 2), digits.mid(4, 2)}.join('.');
    };
    qCInfo(VeskPiritFPLogCat, "PiritFP: Document №: %s, fiscal attribute: %s, Date: %s, Time: %s",
           reply.field(1).constData(), reply.field(2).constData(), dotted(reply.field(3)).constData(),
           dotted(reply.field(4)).constData());
}

unsigned lastDocument(const Reply &reply)
{
    const bool telling = reply.ok() && reply.field(0).endsWith("19");
    return telling ? numberField(reply, 1).value_or(0) : 0;
}

QList<int> shiftCounters()
{
    return counterTexts.keys();
}

bool logShiftCounter(int counter, const Reply &reply)
{
    if (!reply.ok() || reply.field(0) != QByteArray::number(counter))
        return false;
    logFields(counterTexts.value(counter), reply);
    return true;
}

} // namespace veskfp::pirit
