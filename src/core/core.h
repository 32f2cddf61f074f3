#pragma once

#include "action.h"
#include "customer.h"
#include "data.h"
#include "diemaschine.h"
#include "fiscalsession.h"
#include "httpserver.h"
#include "iikoconnector.h"
#include "maintenancereason.h"
#include "mediamanager.h"
#include "paymenttoreturn.h"
#include "receipt.h"
#include "restarter.h"
#include "settings.h"
#include "terminalslips.h"
#include "theme.h"
#include "translationmanager.h"
#include "unfinishedpayments.h"

#include <QFileSystemWatcher>
#include <QHash>
#include <QTimer>

#include <functional>
#include <memory>
#include <optional>

class FiscalScheduler;
class LoyaltyMachine;
class OrdersDB;
class UIEventSpy;
class VeskPayment;

/// The orchestrator. It builds the kiosk's services from the settings, joins them, since none knows another, and
/// carries out the step that each state of the kiosk's chart stands for.
///
/// Each duty has a source file of its own, which begins with the connections that lead to it.
class Core : public QObject
{
    Q_OBJECT

    Q_PROPERTY(Theme *theme READ theme NOTIFY themeChanged)
    /// Watches the theme's folder of pictures.
    QML_READONLY_AUTO_PROPERTY(QFileSystemWatcher *, fileWatcher)
    /// The window's size against the one that the screens are drawn for.
    QML_READONLY_AUTO_PROPERTY(double, sf)
    QML_READONLY_AUTO_PROPERTY(bool, isFiscalPrinterDummy)
    QML_READONLY_AUTO_PROPERTY(bool, isPinpadDummy)
    Q_PROPERTY(ConnectionState::Type connectionState READ connectionState NOTIFY connectionStateChanged)
    Q_PROPERTY(MaintenanceReason::Type maintenanceReason READ maintenanceReason NOTIFY maintenanceReasonChanged)

    /// What the back office said about the guest who identified last.
    QML_READONLY_AUTO_PROPERTY(QVariantMap, guestInfo)
    /// Eaten in, not taken away.
    QML_WRITABLE_AUTO_PROPERTY(bool, orderInside)
    /// The order goes to the kitchen.
    QML_READONLY_AUTO_PROPERTY(bool, requiresProduction)
    QML_READONLY_AUTO_PROPERTY(QString, currentOrderNumber)
    /// The media id of the picture that came with the order's number; empty without one.
    QML_READONLY_AUTO_PROPERTY(QString, finalScreenImage)

    /// A scanned code takes the line `markedToRemove` out of the basket instead of adding one.
    QML_WRITABLE_AUTO_PROPERTY(bool, removingMarked)
    QML_WRITABLE_AUTO_PROPERTY(QString, markedToRemove)

    /// The refunds that wait for their code.
    Q_PROPERTY(ObjectListModelBase *paymentsToReturn READ paymentsToReturn NOTIFY paymentsToReturnChanged)
    /// The refund whose code was entered; an empty record before.
    QML_READONLY_AUTO_PROPERTY(PaymentToReturn *, tempPayment)
    /// The refund code as it was typed.
    QML_WRITABLE_AUTO_PROPERTY(QString, tempCode)

public:
    /// Holds the settings, unless the kiosk is debugged: then the working directory does.
    static inline QString configDirectory = systemPath("/etc/zet-iiko");
    /// Holds the theme's file and pictures; the program's own directory when empty.
    static inline QString themeDirectory;

    /// The charts and the spy live longer than `Core`. The caller starts the charts, if `isValid()`.
    Core(DieMaschine *machine, LoyaltyMachine *loyaltyMachine, bool debug, UIEventSpy *spy, QObject *parent = nullptr);

    /// False when the kiosk cannot run with its settings; the log says why.
    Q_INVOKABLE bool isValid() const { return m_valid; }

    // What the screens get beside `Core` itself. Their engine goes before `Core` does.
    Data *storage() { return &m_data; }
    Customer *customer() { return &m_customer; }
    Settings *settings() { return &m_settings; }
    MediaManager *mediaManager() { return &m_mediaManager; }
    TranslationManager *translationManager() const { return m_translationManager; }
    DieMaschine *machine() const { return m_machine; }
    LoyaltyMachine *loyaltyMachine() const { return m_loyaltyMachine; }
    UIEventSpy *eventSpy() const { return m_spy; }

    Theme *theme() const { return m_theme; }
    QString getFontFamily() const { return m_settings.fontFamily(); }
    ConnectionState::Type connectionState() const { return m_iiko.connectionState(); }
    MaintenanceReason::Type maintenanceReason() const;
    ObjectListModel<PaymentToReturn> *paymentsToReturn() const { return m_paymentsToReturn; }

public slots:
    /// The screens have applied the theme. Until they say so, the kiosk stays in maintenance.
    void themeIikoUpdate();
    /// `file` is an address that begins with "file:".
    bool checkFileExists(const QString &file) const;
    /// Has the guest told when the order is ready.
    void sendNotifyMethod(const QString &notifyMethod, const QString &notifyId);
    /// `tempCode` is complete.
    void paymentReturnConfirmed();

    void sendOrder();
    /// Builds the sale's receipt and prints it. Without a number the order could not be placed.
    void createCheck(const QString &orderNum);
    void createCheckPredefined() { createCheck(m_currentOrderNumber); }
    void printCheck();
    /// Goes on with what waited for the terminal's slip.
    void nonFiscalPrintHandler();
    void openShift();
    void closeShift(const TheDataModel::SessionClosingStages &stage);

signals:
    void themeChanged();
    void paymentsToReturnChanged();
    void connectionStateChanged(ConnectionState::Type connectionState);
    void maintenanceReasonChanged();
    void languageSwitched();
    void readyToConnectIiko();
    /// The last guest is cleared away.
    void idleOpsFinished();

    void barcodeScanned();
    void removeMarkedSuccess();
    void removeMarkedFailed();
    void adminCardVerified();
    void adminCardVerificationFailed();
    /// The action lives until the visit is over.
    void actionReceived(Action *action);

    /// The screens listen to it, but the chart tells them all that they need.
    void externalPaymentSuccess();
    /// The back office has priced the basket with the payment that it holds.
    void syncronizedAfterExtPayment();

private:
    using Operations = veskfp::FiscalPrinter::Operations;
    using Purpose = FiscalSession::Purpose;

    struct HostInfo {
        QString hostName;
        QString macAddress;
    };

    enum class TerminalOperation { None, Payment, Return, Reconciliation };

    /// The terminal's slips, each of which has its own next step.
    enum class NonFiscalPrintJobs {
        None = -1,
        PaymentSuccessSlip,
        PaymentFailSlip,
        PaymentErrorSlip,
        ReturnSuccessSlip,
        ReturnErrorSlip,
        ReconciliationSlip
    };

    /// What is known of one guest's purchase. It outlasts the customer's record, which an error clears, until its
    /// receipt is settled. Its flags come true in this order:
    /// - `isStored` with the last payment; taken back when the guest leaves the payment before the order is sent
    /// - `isSubmitted` when the order is sent, `isPlaced` with the back office's answer
    /// - `isReceiptSettled` with the receipt, which the guest is owed (`isReceiptOwed`) from the payment on; if the
    ///   registrar fails, the maintenance repairs it
    ///
    /// In prefiscal mode `isReceiptSettled` comes first; if the payment does not follow, a return cancels the receipt.
    /// A restart forgets them all. The order store still knows which stored orders were placed and which registered,
    /// and `UnfinishedPayments` what else the back office has to be told.
    struct Sale {
        QString fiscalDevice;

        qint64 agreedSum = 0; ///< in hundredths: what was still to be paid when the guest chose how
        QString unansweredHold; ///< the key of the payment that the back office was asked to hold
        QString holdRequest; ///< the id of that request
        QString lastHold; ///< the key of the payment that was held last
        std::function<void()> onPriced; ///< the step of the payment that waits for the back office's prices
        QString cardReport; ///< the id of the request that tells the back office of the card's payment
        bool isCardRefused = false; ///< the back office did not take the word of the card's payment

        bool isStored = false; ///< with its payments, so that it reaches the back office in any case
        bool isSubmitted = false; ///< the guest can no longer take it back
        bool isPlaced = false;

        Receipt receipt;
        QString orderNumber;
        QVariantMap templateArgs;
        std::optional<QString> receiptAddress; ///< of an electronic receipt
        bool isReceiptOwed = false; ///< the order is paid; false also when the staff have to see to the receipt
        bool isReceiptSettled = false; ///< registered, or such that the registrar takes none
        QVariantMap receiptData; ///< what the registrar told of the receipt; a return needs it
        bool hasCancellingFailed = false; ///< when the unpaid receipt was last to be cancelled

        // What is still to be printed after the receipt, in this order
        QList<veskfp::OperationParams> paymentReceipts;
        QList<Action *> printActions;

        /// In prefiscal mode: it has to be cancelled by a return, unless the payment still comes.
        bool hasUnpaidReceipt() const { return isReceiptSettled && !isSubmitted; }
    };

    TheDataModel *model() const { return m_machine->model(); }
    Basket *basket() const { return m_data.basket(); }

    // Construction: core.cpp
    bool init();
    QString configFile(const QString &name) const;
    bool applySettings();
    void setUpChart();
    bool setUpPaymentTypes();
    bool createDevices();
    std::optional<QList<veskfp::AddDeviceInfo>> fillFiscalDevicesInfo() const;
    void createFiscalBackend();
    bool startHttpServer();

    // The link to the back office: core_link.cpp
    void setUpLink();
    static HostInfo getHostInfo();
    void addFiscalDevicesFinished(const veskfp::AddDevicesResult &result);
    void onReadyToConnectIiko();
    void onAuthorized(bool sessionOpened, const QString &version, int workingMode, const QString &loyaltyProvider);
    void onConnectionLost();
    void reportIncident(const QString &message);
    void reportTrouble(const QString &subject, const QString &message);

    // Menu, theme and their pictures: core_updates.cpp
    void connectMenu();
    void connectTheme();
    bool isOutOfService() const;
    void menuUpdate();
    void onRequestMenu(const QJsonObject &menu);
    void onMenuRejected(const QString &reason);
    void themeUpdate();
    void onRequestTheme(const QJsonObject &themeJson);
    void onThemeRefused(const QString &fault);
    void loadThemeTranslations();
    void reserveLanguagePictures();
    void storeOwnPictures();
    void updateDefaultImage();
    void setUniversalGroupImage();
    void storePicture(const QString &id, const QString &path);

    // From one guest to the next: core_visit.cpp
    void connectVisit();
    void onEntryMenu();
    void openSale();
    void onGuestLeft();
    void onEntryIdle();
    void finishSale();
    void onPrefiscalReceiptPossiblyCancelled();
    void endFiscalSession();

    // The scanner: core_scanner.cpp
    void connectScanner();
    void setShoppingScanMode();
    bool takesGoods() const;
    void onBarcodeScanned(const QString &barcode);
    void removeMarked(const QString &code);
    void removeLineWithoutCode();
    void onAdminCardScanned(const QString &code);
    void onRequestDishError(int code);
    void checkMarkingCode(const QPointer<Dish> &dish);
    void setLoyaltyScanMode();
    void onLoyaltyScanned(const QString &code);

    // The guest's account, coupons and offers: core_loyalty.cpp
    void connectLoyaltyRequests();
    void connectLoyaltyAnswers();
    void connectOffers();
    void onLoyaltyIdentify(const QVariantMap &result);
    void onLoyaltyIdentifyFinished(bool success, int loyaltyErrorCode);
    void announceActions(const QVariantMap &result);

    // The card terminal: core_terminal.cpp
    void connectTerminal();
    void terminalCheck();
    bool endTerminalOperation(TerminalOperation operation);
    void onEntryProcessingPayment();
    void askForCard();
    void passWithoutCard();
    void askAnewForPayment();
    void onCardPaymentSuccess(const QVariantMap &transactionData, const QStringList &slip);
    void reportRefusedCardPayment();
    void reportUnansweredCardPayment();
    void handleSlip(NonFiscalPrintJobs job, const QStringList &slip);
    void sendNonFiscalPrint(NonFiscalPrintJobs job, const QStringList &lines);

    // Payments that the back office holds: core_heldpayments.cpp
    void connectHeldPayments();
    void holdPayment(const QVariantMap &params);
    void onRpcHoldPayment(const PaymentData &payment);
    void onHoldFailed(int code);
    void onPricedAfterHold();
    void chooseAnew();
    void cancelOverpayment();
    void notePayment();
    QStringList heldPayments() const;
    void cancelUnansweredHold();
    void resetExternalPayments();
    void cancelHeldPayments(QString key);

    // The order, here and in the back office: core_order.cpp
    void connectOrder();
    void submitBasket();
    void onRpcSubmitBasket(const QVariantMap &result);
    void priceAnew(const std::function<void()> &next);
    void whenPriced(const std::function<void()> &next);
    void endWaitForPricing();
    void onPricingFailed();
    void submitLater();
    bool isSumFixed() const;
    qint64 sumToPay() const;
    bool isAsAgreed() const;
    bool isPaidOnKiosk() const;
    void placeUnpaid();
    void onPaymentsComplete();
    void onRpcFinalize(const OrderData &data);
    void storeOrder();
    void withdrawOrder();
    QVariantMap orderParams() const;
    void addOrderToDB();
    void addPaymentsToDB();

    // The sale's documents: core_printing.cpp
    void connectPrinting();
    std::optional<QString> receiptAddress();
    void settleWithoutReceipt();
    void onEntryPrefPrint();
    void addDefaultArgsForTemplate(QVariantMap &args) const;
    void printPlacingFailure();
    void printOrderNumber();
    void printPreorder();
    void printNumber(const veskfp::OperationParams &document);
    QStringList numberLines(const QVariantMap &args) const;
    void printExtra(Operations operation, const veskfp::OperationParams &params);
    void queuePaymentReceipts();
    void printQueue();
    void printAction(const Action &action);

    // The fiscal receipt, its repair and its cancelling: core_receipt.cpp
    void connectReceipt();
    veskfp::OperationParams receiptParams() const;
    void registerReceipt(Purpose purpose);
    void onReceiptRegistered(const QVariantMap &receiptData);
    void onReceiptFailed(std::optional<veskfp::PrintStatuses> status);
    void cancelPrefiscalReceipt(Purpose purpose);
    void prefiscalReturnReceiptSuccessHandler();
    void startFiscalFix();
    void fixPrinting();
    void postponeFiscalFix();
    void endFiscalFix();

    // The cash shift and the state of the fiscal devices: core_shift.cpp
    void connectShift();
    void onShiftFailed(const QString &message);
    void startReconciliation();
    void onReconciliationFinished(const QStringList &receiptData);
    void finishReconciliation();
    void closeFiscalShift();
    void fiscalDevicesStatusesChanged(const veskfp::DeviceStatusesCache &statuses);
    void fiscalShiftStatesChanged(const veskfp::ShiftStateCache &shifts);

    // Refunds: core_refund.cpp
    void connectRefund();
    void onReturnPayment(const QString &userSession, const QString &code);
    void onEntryTerminalInt();
    void onCardRefunded(const QStringList &slip);
    void startFiscalReturnSession();
    void fiscalReturn();
    void finishFiscalReturn(const FiscalSession::Result &result);
    void onEntryCommit();
    QString takeAnsweredReport();
    void onRefundReportRefused();
    void onRefundError(const QString &error);
    void finishRefund();
    PaymentToReturn *currentRefund() const;
    QString reportRefund(const QString &userSession, bool success, const QString &message);

    DieMaschine *const m_machine;
    LoyaltyMachine *const m_loyaltyMachine;
    Restarter m_restarter{m_machine, this};
    UIEventSpy *const m_spy;
    const bool m_debug;
    bool m_valid = false;

    Theme *const m_theme;
    HttpServer m_httpServer{this};
    Data m_data;
    Customer m_customer;
    Settings m_settings;
    MediaManager m_mediaManager;
    TranslationManager *const m_translationManager;
    IikoConnector m_iiko{this};
    UnfinishedPayments m_unfinishedPayments{&m_iiko, this};
    OrdersDB *m_ordersDb = nullptr;

    VeskPayment *m_paymentTerminal = nullptr;
    TerminalOperation m_terminalOperation = TerminalOperation::None; ///< whose outcome is awaited
    QTimer m_paymentDelayTimer{this};
    QTimer m_pricingTimer{this}; ///< limits how long a payment waits for prices
    dec::decimal<2> m_cardPaymentAmount;
    NonFiscalPrintJobs m_currentNonFiscalPrintJob = NonFiscalPrintJobs::None;

    veskfp::VeskFPBackend *m_fiscalBackend = nullptr;
    FiscalSession *m_fiscalSession = nullptr;
    std::unique_ptr<TerminalSlips> m_slips;
    FiscalScheduler *m_fiscalScheduler = nullptr;
    QList<veskfp::AddDeviceInfo> m_fiscalDevices;
    std::optional<veskfp::AddDevicesResult> m_fiscalDevicesInfo;
    veskfp::DeviceStatusesCache m_deviceStatuses;
    veskfp::ShiftStateCache m_shiftStates;

    QHash<QString, QString> m_toldTrouble; ///< what the back office was told last, by subject, until it is over

    // The back office has told of another change since it was asked, which its answer may not have yet.
    bool m_isMenuRequestOutdated = false;
    bool m_isThemeRequestOutdated = false;

    bool m_hasGuest = false; ///< from the first entry into the menu to the end of the visit
    quint64 m_visit = 0; ///< counts the visits, so that an answer knows whether its own is over
    Sale m_sale;

    ObjectListModel<PaymentToReturn> *const m_paymentsToReturn;
    PaymentToReturn *const m_noRefund;
    QHash<QString, QString> m_refundReports; ///< by guest session: the ids of those that are not answered yet
    bool m_isRefundFinished = false; ///< the refund for which the code was asked has left the list
};
