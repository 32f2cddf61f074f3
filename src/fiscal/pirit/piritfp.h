#pragma once

#include "piritcommands.h"
#include "piritlink.h"
#include "piritreplies.h"
#include "unconfirmedreceipts.h"
#include "veskfiscalprinter.h"

#include <QDeadlineTimer>

namespace veskfp
{

/// A Pirit registrar on a serial line.
class PiritFP : public VeskFiscalPrinter
{
    Q_OBJECT

public:
    static inline const QString dateTemp = QStringLiteral("ddMMyy");
    static inline const QString timeTemp = QStringLiteral("hhmmss");
    static inline const QString defaultPassword = QStringLiteral("KOVZ");
    static const QList<Argument> argsList;
    /// Between two looks for the network's time.
    static inline std::chrono::milliseconds clockPause{10000};

    PiritFP(const QVariantMap &args, QObject *parent);

    DeviceTypeInfo deviceTypeInfo() const override { return {DeviceType::Pirit, true}; }
    bool valid() const override { return m_valid; }
    bool canRegister(const OperationParams &receipt) const override { return !receipt.payments.isEmpty(); }
    void init() override;
    void requestDeviceInfo() override;
    void statusCheck() override;
    void shiftStateCheck() override;
    void selfMaintenance() override;
    void shiftOpen(const OperationParams &params) override;
    void shiftClose(const OperationParams &params) override;
    void fiscalize(const OperationParams &params) override;
    void fiscalizeReturn(const OperationParams &params) override;
    void printReceipt(const OperationParams &params) override;
    void printFiscalReceipt(const OperationParams &params) override;
    void printFiscalReturnReceipt(const OperationParams &params) override;
    void printTemplateDocument(const OperationParams &params) override;
    void printTextLines(const OperationParams &params) override;
    void printXReport() override;
    void printBarcode(const OperationParams &params) override;
    void validateMark(const OperationParams &params) override;
    void clearMarkingTable() override;

private:
    using Request = pirit::Request;
    using Reply = pirit::Reply;
    using Signal = void (VeskFiscalPrinter::*)();
    using Done = std::function<void(bool success)>;

    /// A document's closing whose answer has left open what became of it.
    struct Closing {
        bool outOfPaper = false;
        int pollCount = 0;
        int lostPolls = 0;
        bool confirmed = false; ///< the answer came after all
    };

    /// The receipt, text or barcode under way. Each request is sent when the one before it has succeeded.
    struct Job {
        Operations operation = Operations::Idle;
        QList<Request> requests; ///< the first is being answered
        PrintStatuses printStatus;
        Closing closing;
        BarcodeType barcodeType = BarcodeType::QR;
        QString barcode;
        int barcodeWidth = 0;
        QDeadlineTimer barcodeDeadline{QDeadlineTimer::Forever};

        bool isSilent() const { return operation == Operations::Fiscalize || operation == Operations::FiscalizeReturn; }
        bool isReceipt() const;
        /// A receipt's first document is the fiscal one.
        bool inFiscalDocument() const { return isReceipt() && !printStatus.testFlag(PrintStatus::FDClosed); }
    };

    void ask(const Request &request, pirit::Patience patience, pirit::Link::Handler handler);
    void gotCommand(const Reply &reply);
    void onWrongStatus();
    std::optional<pirit::StatusFlags> followStatus(const Reply &reply);
    bool isConnected(const char *complaint) const;

    void startWork(const Done &done);
    void onStartOfWork(const Reply &reply, bool clockWasSet, const Done &done);
    void cancelLeftDocument();
    void checkStorage(bool goodSoFar);
    void checkPrinter(bool goodSoFar);
    void report(const Request &request, Signal success, Signal failure);
    void openShiftNow();
    void closeShiftAfter(QList<int> counters);

    bool beginReceipt(Operations operation, const OperationParams &params, const char *notConnected);
    QList<Request> orderNumberLines(const QVariantMap &templateArgs) const;
    Request barcodeRequest() const;

    bool beginJob(Operations operation);
    void runReceipt(const OperationParams &params, const Request &printSetting, const QList<Request> &documents);
    void runJob(const Request &printSetting, const QList<Request> &documents);
    void sendStep();
    void onStepReply(const Reply &reply);
    void onBarcodeReply(const Reply &reply);
    void completeStep();
    void stepDone();
    void checkReceiptStatus();
    void onReceiptStatus(const Reply &reply);
    void endClosing(bool closed);
    void judgeReceipt();
    void settleReceipts();
    void abortJob();
    void finalize(bool success);
    void postOutcome(Operations operation, bool success, PrintStatuses status = {});
    void logRegisteredDocument();

    pirit::Link m_link{this};
    QTimer m_receiptStatusTimer{this};
    bool m_valid = false;
    bool m_printOpenShiftReport = true;
    bool m_printCloseShiftReport = true;
    bool m_printInitReport = false;
    bool m_notCutReceipt = false;
    int m_barcodeWidth = 0;
    int m_barcodeLength = 0;

    // What the registrar has last told about itself
    bool m_started = false;
    bool m_isFM = false;
    bool m_documentOpen = false;
    bool m_outOfPaper = false;

    Job m_job;
    UnconfirmedReceipts m_unconfirmedReceipts;
};

} // namespace veskfp
