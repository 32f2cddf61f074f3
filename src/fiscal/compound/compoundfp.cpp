#include "compoundfp.h"

#include "post.h"
#include "printtemplates.h"

Q_LOGGING_CATEGORY(VeskCompoundFPLogCat, "vesk.fp.fiscalprinter.compound", QtInfoMsg)

namespace veskfp
{

static void trace(const char *function)
{
    qCDebug(VeskCompoundFPLogCat, "%s", function);
}

static bool isAtol(const QVariantMap &settings)
{
    return settings.value(QStringLiteral("type")).toString() == QLatin1String("Atol");
}

/// What the fiscal part gets of a receipt that is to be printed: with an address it would also send it to the guest.
static OperationParams toRegister(const OperationParams &receipt)
{
    OperationParams params;
    params.receiptId = receipt.receiptId;
    params.isInDoubt = receipt.isInDoubt;
    params.positions = receipt.positions;
    params.payments = receipt.payments;
    params.returnData = receipt.returnData;
    return params;
}

CompoundFP::CompoundFP(const QVariantMap &args, QObject *parent)
    : VeskFiscalPrinter(parent)
{
    connectInternal();
    const QVariantMap fiscal = args.value(QStringLiteral("fiscal")).toMap();
    const QVariantMap printer = args.value(QStringLiteral("printer")).toMap();
    if (isAtol(fiscal) && isAtol(printer)) {
        qCCritical(VeskCompoundFPLogCat, "CompoundFP: Cannot use both parts of Atol, maybe use Atol fully?");
        return;
    }

    m_fiscalPart = VeskFiscal::create(fiscal, this);
    m_printerPart = VeskPrinter::create(printer, this);
    m_valid = m_fiscalPart && m_printerPart && m_printerPart->valid() && m_fiscalPart->valid();
    if (!m_valid) {
        qCCritical(VeskCompoundFPLogCat, "CompoundFP: Error creating");
        return;
    }
    connectLifeCycle();
    connectFiscalPart();
    connectPrinterPart();
}

void CompoundFP::connectLifeCycle()
{
    connect(m_fiscalPart, &VeskFiscal::initSuccess, m_printerPart, &VeskPrinter::init);
    connect(m_fiscalPart, &VeskFiscal::initFailed, this, &CompoundFP::initFailed);
    connect(m_printerPart, &VeskPrinter::initSuccess, this, &CompoundFP::initSuccess);
    connect(m_printerPart, &VeskPrinter::initFailed, this, &CompoundFP::initFailed);

    connect(m_fiscalPart, &VeskFiscal::selfMaintenanceSuccess, m_printerPart, &VeskPrinter::selfMaintenance);
    connect(m_fiscalPart, &VeskFiscal::selfMaintenanceError, this, &CompoundFP::selfMaintenanceError);
    connect(m_printerPart, &VeskPrinter::selfMaintenanceSuccess, this, &CompoundFP::selfMaintenanceSuccess);
    connect(m_printerPart, &VeskPrinter::selfMaintenanceError, this, &CompoundFP::selfMaintenanceError);

    connect(m_fiscalPart, &VeskFiscal::statusCheckFinished, this, &CompoundFP::statusCheckHandler);
    connect(m_printerPart, &VeskPrinter::statusCheckFinished, this, &CompoundFP::statusCheckResultHandler);
    connect(m_fiscalPart, &VeskFiscal::shiftStateCheckFinished, this, &CompoundFP::shiftStateCheckFinished);
    connect(m_fiscalPart, &VeskFiscal::deviceInfoResult, this, &CompoundFP::deviceInfoHandler);
}

void CompoundFP::connectFiscalPart()
{
    connect(m_fiscalPart, &VeskFiscal::shiftOpenSuccess, this, &CompoundFP::shiftOpenSuccess);
    connect(m_fiscalPart, &VeskFiscal::shiftOpenFailed, this, &CompoundFP::shiftOpenFailed);
    connect(m_fiscalPart, &VeskFiscal::validateMarkSuccess, this, &CompoundFP::validateMarkSuccess);
    connect(m_fiscalPart, &VeskFiscal::validateMarkFailed, this, &CompoundFP::validateMarkFailed);

    connect(m_fiscalPart, &VeskFiscal::shiftCloseSuccess, this,
            [this](const QVariantMap &data) { fiscalResultHandler(true, {}, data); });
    connect(m_fiscalPart, &VeskFiscal::shiftCloseFailed, this, [this] { fiscalResultHandler(false, {}, {}); });

    const auto registered = [this](const QVariantMap &data) {
        fiscalResultHandler(
            true, PrintStatuses{PrintStatus::FDOpened, PrintStatus::FDClosed, PrintStatus::FDFiscalized}, data);
    };
    const auto failed = [this](PrintStatuses status) { fiscalResultHandler(false, status, {}); };
    connect(m_fiscalPart, &VeskFiscal::fiscalizeSuccess, this, registered);
    connect(m_fiscalPart, &VeskFiscal::fiscalizeFailed, this, failed);
    connect(m_fiscalPart, &VeskFiscal::fiscalizeReturnSuccess, this, registered);
    connect(m_fiscalPart, &VeskFiscal::fiscalizeReturnFailed, this, failed);
}

void CompoundFP::connectPrinterPart()
{
    connect(m_printerPart, &VeskPrinter::printTextLinesSuccess, this, &CompoundFP::printTextLinesSuccess);
    connect(m_printerPart, &VeskPrinter::printTextLinesFailed, this, &CompoundFP::printTextLinesFailed);
    connect(m_printerPart, &VeskPrinter::printBarcodeSuccess, this, &CompoundFP::printBarcodeSuccess);
    connect(m_printerPart, &VeskPrinter::printBarcodeFailed, this, &CompoundFP::printBarcodeFailed);

    for (const auto printed : {&VeskPrinter::printReceiptSuccess, &VeskPrinter::printReturnReceiptSuccess})
        connect(m_printerPart, printed, this, [this] { printResultHandler(true); });
    for (const auto failed : {&VeskPrinter::printReceiptFailed, &VeskPrinter::printReturnReceiptFailed})
        connect(m_printerPart, failed, this, [this] { printResultHandler(false); });
    connect(m_printerPart, &VeskPrinter::printTemplateDocumentSuccess, this,
            [this] { printTemplateResultHandler(true); });
    connect(m_printerPart, &VeskPrinter::printTemplateDocumentFailed, this,
            [this] { printTemplateResultHandler(false); });
}

FiscalPrinter::DeviceTypeInfo CompoundFP::deviceTypeInfo() const
{
    trace(Q_FUNC_INFO);
    if (!m_valid)
        return {DeviceType::Compound};
    const Fiscal::DeviceTypeInfo fiscal = m_fiscalPart->deviceTypeInfo();
    return {DeviceType::Compound, fiscal.hasShiftStates, fiscal.sendsReceipts,
            m_printerPart->deviceTypeInfo().printsTemplates};
}

void CompoundFP::init()
{
    trace(Q_FUNC_INFO);
    m_fiscalPart->init();
}

void CompoundFP::requestDeviceInfo()
{
    trace(Q_FUNC_INFO);
    m_fiscalPart->requestDeviceInfo();
}

void CompoundFP::statusCheck()
{
    trace(Q_FUNC_INFO);
    m_combinedStatus = {};
    m_fiscalPart->statusCheck();
}

void CompoundFP::shiftStateCheck()
{
    trace(Q_FUNC_INFO);
    m_fiscalPart->shiftStateCheck();
}

void CompoundFP::selfMaintenance()
{
    trace(Q_FUNC_INFO);
    m_fiscalPart->selfMaintenance();
}

void CompoundFP::shiftOpen(const OperationParams &params)
{
    trace(Q_FUNC_INFO);
    m_fiscalPart->shiftOpen(params);
}

void CompoundFP::shiftClose(const OperationParams &params)
{
    trace(Q_FUNC_INFO);
    begin(CompoundOperation::ShiftClose, Part::Fiscal, params);
    m_fiscalPart->shiftClose(params);
}

void CompoundFP::fiscalize(const OperationParams &params)
{
    trace(Q_FUNC_INFO);
    begin(CompoundOperation::Fiscalize, Part::Fiscal);
    m_fiscalPart->fiscalize(params);
}

void CompoundFP::fiscalizeReturn(const OperationParams &params)
{
    trace(Q_FUNC_INFO);
    begin(CompoundOperation::FiscalizeReturn, Part::Fiscal);
    m_fiscalPart->fiscalizeReturn(params);
}

void CompoundFP::printReceipt(const OperationParams &params)
{
    trace(Q_FUNC_INFO);
    begin(CompoundOperation::PrintReceipt, Part::Printer);
    m_printerPart->printReceipt(params);
}

void CompoundFP::printFiscalReceipt(const OperationParams &params)
{
    trace(Q_FUNC_INFO);
    begin(CompoundOperation::PrintFiscalReceipt, Part::Fiscal, params);
    m_fiscalPart->fiscalize(toRegister(params));
}

void CompoundFP::printFiscalReturnReceipt(const OperationParams &params)
{
    trace(Q_FUNC_INFO);
    begin(CompoundOperation::PrintFiscalReturnReceipt, Part::Fiscal, params);
    m_fiscalPart->fiscalizeReturn(toRegister(params));
}

void CompoundFP::printTemplateDocument(const OperationParams &params)
{
    trace(Q_FUNC_INFO);
    begin(CompoundOperation::PrintTemplateDocument, Part::Printer);
    m_printerPart->printTemplateDocument(params);
}

void CompoundFP::printTextLines(const OperationParams &params)
{
    trace(Q_FUNC_INFO);
    m_printerPart->printTextLines(params);
}

void CompoundFP::printXReport()
{
    trace(Q_FUNC_INFO);
    qCWarning(VeskCompoundFPLogCat, "CompoundFP: printXReport not implemented");
    post(this, &CompoundFP::printXReportSuccess);
}

void CompoundFP::printBarcode(const OperationParams &params)
{
    trace(Q_FUNC_INFO);
    m_printerPart->printBarcode(params);
}

void CompoundFP::validateMark(const OperationParams &params)
{
    trace(Q_FUNC_INFO);
    m_fiscalPart->validateMark(params);
}

void CompoundFP::clearMarkingTable()
{
    trace(Q_FUNC_INFO);
    m_fiscalPart->clearMarkingTable();
}

void CompoundFP::statusCheckHandler(DeviceStatuses deviceStatus)
{
    m_combinedStatus = deviceStatus;
    m_printerPart->statusCheck();
}

void CompoundFP::statusCheckResultHandler(DeviceStatuses deviceStatus)
{
    post(this, [this, status = m_combinedStatus | deviceStatus] { emit statusCheckFinished(status); });
}

void CompoundFP::deviceInfoHandler(Fiscal::DeviceInfo deviceInfo)
{
    post(this, [this, deviceInfo] { emit deviceInfoResult({deviceInfo.markingSupport}); });
}

void CompoundFP::begin(CompoundOperation operation, Part part, const OperationParams &params)
{
    m_currentOperation = operation;
    m_awaitedPart = part;
    m_params = params;
}

void CompoundFP::fiscalResultHandler(bool success, PrintStatuses status, const QVariantMap &data)
{
    if (!awaits(Part::Fiscal))
        return;
    m_printStatus = status;
    m_fiscalResult = data;
    if (m_currentOperation == CompoundOperation::Fiscalize
        || m_currentOperation == CompoundOperation::PrintFiscalReceipt)
        keepReceiptData(data);

    const bool isPrinted = m_currentOperation == CompoundOperation::PrintFiscalReceipt
        || m_currentOperation == CompoundOperation::PrintFiscalReturnReceipt;
    if (success && isPrinted)
        printRegisteredReceipt();
    else if (success && m_currentOperation == CompoundOperation::ShiftClose && m_params.printReport)
        printZReport();
    else
        finish(success);
}

void CompoundFP::printRegisteredReceipt()
{
    OperationParams params;
    params.positions = m_params.positions;
    params.payments = m_params.payments;
    params.templateArgs = m_params.templateArgs;
    params.fiscalDocumentData = m_fiscalResult;
    m_awaitedPart = Part::Printer;
    if (m_currentOperation == CompoundOperation::PrintFiscalReceipt)
        m_printerPart->printReceipt(params);
    else
        m_printerPart->printReturnReceipt(params);
}

void CompoundFP::printZReport()
{
    OperationParams params;
    params.documentTemplate = printTemplates.value(QStringLiteral("reportZ"));
    params.documentArgs = m_fiscalResult;
    m_awaitedPart = Part::Printer;
    m_printerPart->printTemplateDocument(params);
}

void CompoundFP::printResultHandler(bool success)
{
    const bool isTemplate = m_currentOperation == CompoundOperation::ShiftClose
        || m_currentOperation == CompoundOperation::PrintTemplateDocument;
    if (awaits(Part::Printer) && !isTemplate)
        finish(success);
}

void CompoundFP::printTemplateResultHandler(bool success)
{
    if (m_currentOperation == CompoundOperation::PrintTemplateDocument) {
        finish(success);
    } else if (m_currentOperation == CompoundOperation::ShiftClose && awaits(Part::Printer)) {
        if (!success)
            qCWarning(VeskCompoundFPLogCat, "CompoundFP: Failed to print Z report");
        finish(true); // the shift is closed whatever became of the printout
    }
}

void CompoundFP::finish(bool success)
{
    post(this, [this, operation = m_currentOperation, success, status = m_printStatus, data = m_fiscalResult] {
        report(operation, success, status, data);
    });
    cleanup();
}

void CompoundFP::report(CompoundOperation operation, bool success, PrintStatuses status, const QVariantMap &data)
{
    switch (operation) {
    case CompoundOperation::ShiftClose:
        return emit success ? shiftCloseSuccess() : shiftCloseFailed();
    case CompoundOperation::Fiscalize:
        return emit success ? fiscalizeSuccess() : fiscalizeFailed();
    case CompoundOperation::FiscalizeReturn:
        return emit success ? fiscalizeReturnSuccess() : fiscalizeReturnFailed();
    case CompoundOperation::PrintReceipt:
        return emit success ? printReceiptSuccess() : printReceiptFailed();
    case CompoundOperation::PrintFiscalReceipt:
        return emit success ? printFiscalReceiptSuccess(data) : printFiscalReceiptFailed(status);
    case CompoundOperation::PrintFiscalReturnReceipt:
        return emit success ? printFiscalReturnReceiptSuccess() : printFiscalReturnReceiptFailed(status);
    case CompoundOperation::PrintTemplateDocument:
        return emit success ? printTemplateDocumentSuccess() : printTemplateDocumentFailed();
    case CompoundOperation::None:
        break;
    }
}

void CompoundFP::cleanup()
{
    trace(Q_FUNC_INFO);
    m_currentOperation = CompoundOperation::None;
    m_printStatus = {};
}

} // namespace veskfp
