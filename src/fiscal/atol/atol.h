#pragma once

#include "atolsettings.h"
#include "atolsummary.h"
#include "fptrlibrary.h"
#include "operationparams.h"
#include "unconfirmedreceipts.h"

#include <QLoggingCategory>
#include <QTimer>

#include <functional>
#include <optional>
#include <span>

Q_DECLARE_LOGGING_CATEGORY(VeskAtolLogCat)

namespace veskfp
{

/// Drives one ATOL registrar. `AtolFP`, `AtolFiscal` and `AtolPrinter` inherit it beside their base, hand their
/// operations to it and turn its callbacks into their signals.
///
/// An operation is a run of library calls that block, and ends in exactly one callback. That comes inside the call,
/// except after a marking check and when a document has to be read back again.
class Atol
{
public:
    virtual ~Atol() = default;

protected:
    /// `device` is the object that inherits the engine; it becomes the parent of the timers.
    Atol(const QVariantMap &settings, const QList<Argument> &argsList, QObject *device);

    bool valid() const { return m_valid; }
    void init();
    void statusCheck();
    void shiftStateCheck();
    void selfMaintenance();
    void shiftOpen();
    void shiftClose();
    void fiscalize(const OperationParams &params);
    void fiscalizeReturn(const OperationParams &params);
    void printFiscalReceipt(const OperationParams &params);
    void printFiscalReturnReceipt(const OperationParams &params);
    void validateMark(const OperationParams &params);
    void clearMarkingTable();
    MarkingSupport getMarkingSupportLevel() const;
    /// The order summary, which registers nothing.
    void printReceipt(const OperationParams &params);
    void printTextLines(const OperationParams &params);
    void printBarcode(const OperationParams &params);
    void printTemplateDocument();
    void printXReport();

    // The callbacks. A device overrides those of the operations that it offers.
    virtual void initSuccess() = 0;
    virtual void initFailed() = 0;
    virtual void selfMaintenanceSuccess() = 0;
    virtual void selfMaintenanceError() = 0;
    virtual void statusCheckFinished(DeviceStatuses status) = 0;
    virtual void shiftStateCheckFinished(ShiftState) { }
    virtual void shiftOpenSuccess() { }
    virtual void shiftOpenFailed() { }
    virtual void shiftCloseSuccess(const QVariantMap &) { }
    virtual void shiftCloseFailed() { }
    virtual void fiscalizeSuccess(const QVariantMap &) { }
    virtual void fiscalizeFailed(PrintStatuses) { }
    virtual void fiscalizeReturnSuccess(const QVariantMap &) { }
    virtual void fiscalizeReturnFailed(PrintStatuses) { }
    virtual void printFiscalReceiptSuccess(const QVariantMap &) { }
    virtual void printFiscalReceiptFailed(PrintStatuses) { }
    virtual void printFiscalReturnReceiptSuccess() { }
    virtual void printFiscalReturnReceiptFailed(PrintStatuses) { }
    virtual void printTemplateDocumentSuccess() { }
    virtual void printTemplateDocumentFailed() { }
    virtual void printXReportSuccess() { }
    virtual void printXReportFailed() { }
    virtual void printReceiptSuccess() { }
    virtual void printReceiptFailed() { }
    virtual void printTextLinesSuccess() { }
    virtual void printTextLinesFailed() { }
    virtual void printBarcodeSuccess() { }
    virtual void printBarcodeFailed() { }
    virtual void validateMarkSuccess() { }
    virtual void validateMarkFailed() { }

private:
    enum class AtolOperation {
        None,
        SelfMaintenance,
        ShiftOpen,
        ShiftClose,
        Fiscalize,
        FiscalizeReturn,
        PrintFiscalReceipt,
        PrintFiscalReturnReceipt,
        PrintReceipt
    };
    enum class MarkCheck { Running, Finished, Failed };

    /// A tag of a fiscal document whose value goes into a map as it is.
    struct Field {
        enum Form { Text, Number, Double, Amount, AmountText, DateTime, FiscalSign };

        unsigned tag;
        const char *key;
        Form form;
    };
    struct ReceiptDetails;

    // atol.cpp
    bool configureConnection();
    bool login() const;
    QString lastError() const;
    /// Logs `text` with the last error in brackets, and gives false.
    bool fail(const char *text) const;
    /// Runs a command, and fails with `complaint` when it is refused.
    bool run(FptrLibrary::Command command, const char *complaint) const;
    bool queryDevice(fptr::DeviceQueries query) const;
    bool queryStorage(fptr::StorageQueries query) const;
    unsigned lastDocument() const;
    bool report(fptr::ReportKinds kind) const;
    bool checkDocumentClosed();
    bool cancelReceipt();
    bool printCliche();
    void finalize(bool success);

    // atol_init.cpp
    bool openDevice();
    void getModelInfo();
    bool validateDeviceSettings();
    void getPlatformFlag();
    void getFFD();
    void setManualClicheMode(bool manual);
    void getDeviceParams();
    unsigned readSettingInt(int number) const;

    // atol_status.cpp
    DeviceStatuses readStatus();
    ShiftState readShiftState();
    bool repair();
    bool paperPresent();
    bool printMissingReports();

    // atol_receipts.cpp
    void runReceipt(AtolOperation operation, OperationParams params, const char *loginComplaint);
    bool isReturn() const;
    bool isElectronic() const;
    bool createReceiptFiscal(const OperationParams &params);
    bool registerReceipt(const OperationParams &params);
    std::optional<QList<unsigned>> checkMarkedPositions(const QList<Position> &positions);
    bool openReceipt(const QString &receiver);
    bool registerPositions(const QList<Position> &positions, const QList<unsigned> &markResults);
    bool registerPosition(const Position &position, unsigned markResult);
    QByteArray createIndustryProp(const FiscalData &fiscalData);
    bool closeReceipt(dec::decimal<2> total);
    bool isRegistered(UnconfirmedReceipts::Outcome outcome);
    bool printOrderData(const QVariantMap &templateArgs);
    bool printOrderNumbers(const QVariantMap &templateArgs);

    // atol_marking.cpp
    void cancelUnfinishedValidation();
    void prepareValidation(const FiscalData &fiscalData, bool isReturn);
    void setMarkingCodeStatus(const FiscalData &fiscalData, bool isReturn);
    bool beginValidation();
    MarkCheck pollValidation();
    void getMCValidationStatusHandler();
    std::optional<unsigned> validateMarkingCode(const FiscalData &fiscalData, bool isReturn);

    // atol_printing.cpp
    bool printSummary(const OperationParams &params);
    bool printLines(const QStringList &lines);
    bool printCode(const OperationParams &params);
    void printCaption(const QString &text, int emptyLinesBefore, const char *name);
    bool insertTextToDocument(const AtolTextLine &line);
    bool insertTextImageToDocument(const QString &text, int pointSize);
    bool printNumber(const QString &label, const QString &number);

    // atol_shifts.cpp
    bool openShift();
    bool closeShift();
    void extractFNShiftCounters(QVariantMap &map);
    void readCounterRecord(QVariantMap &map, const QString &counter);
    void extractShiftTotalsJSON(QVariantMap &map);
    bool extractCloseShiftReport(QVariantMap &map);
    void readCloseShiftTag(QVariantMap &map, unsigned tag);
    void getCountersTotal(QVariantMap &map, const QString &prefix);
    void getCorrectionCounters(QVariantMap &map, const QString &prefix);
    void getOperationCounterSums(QVariantMap &map, const QString &prefix, std::span<const Field> ownFields);

    // atol_documents.cpp
    void getFNDocumentHandler();
    void readRecords(const std::function<void()> &readRecord);
    bool readDocument(fptr::DocumentKinds kind, QVariantMap &map, const std::function<void(unsigned)> &readTag);
    void readStructuredTag(const std::function<void(unsigned)> &readTag);
    void readField(QVariantMap &map, unsigned tag, std::span<const Field> fields, const QString &prefix = {});
    QVariant readTagValue(Field::Form form);
    bool extractLastReceipt(QVariantMap &map);
    void readReceiptTag(QVariantMap &map, ReceiptDetails &details, unsigned tag);
    QVariantMap readPosition();
    void readVatGroups(QVariantMap &vatSums);

    FptrLibrary m_library;
    AtolSettings m_settings;
    bool m_valid = false;

    // What the device has told at its start
    QVariantMap m_deviceInfo;
    bool m_platform5 = false;
    int m_ffdVersion = 0; ///< of the fiscal document format: 100, 105, 110 or 120

    AtolOperation m_currentOperation = AtolOperation::None;
    QVariantMap m_resultData;
    PrintStatuses m_printStatus;
    UnconfirmedReceipts m_unconfirmedReceipts;
    bool m_missingReportsFailed = false;

    QTimer m_documentTimer;
    int m_documentRetries = 0;
    QTimer m_markPollTimer;
    int m_markPollCount = 0;
};

} // namespace veskfp
