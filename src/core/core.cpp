/*
 * Brings the kiosk up from its settings file and sums up the outcome in one flag, `m_valid`. The
 * constructor runs `init()`, which reads the settings, creates the link and the devices, joins
 * their signals, and then sets up the chart and the HTTP server. Later steps use members that
 * earlier ones filled, so their order matters. The first step that returns false ends the pass and
 * leaves the rest undone. The fiscal devices are only described on the way and reach the backend
 * at the very end.
 */
#include "core.h"

#include "corelog.h"
#include "fiscalscheduler.h"
#include "ordersdb.h"
#include "uieventspy.h"
#include "veskpayment.h"

#include <QCoreApplication>
#include <QDir>
#include <QSysInfo>

Core::Core(DieMaschine *machine, LoyaltyMachine *loyaltyMachine, bool debug, UIEventSpy *spy, QObject *parent)
    : QObject(parent)
    , m_machine(machine)
    , m_loyaltyMachine(loyaltyMachine)
    , m_spy(spy)
    , m_debug(debug)
    , m_theme(new Theme(this))
    , m_translationManager(new TranslationManager(this))
    , m_paymentsToReturn(new ObjectListModel<PaymentToReturn>(this, "code", "code"))
    , m_noRefund(new PaymentToReturn(this))
{
    m_fileWatcher = new QFileSystemWatcher(this);
    m_sf = 1;
    // Points at the empty record rather than null, so that readers of the property find an object
    // before any refund code is entered.
    m_tempPayment = m_noRefund;
    // Comes last because `init()` already uses the members set above, such as the file watcher.
    m_valid = init();
}

// On false, what was created so far stays with its parent, but later pointers such as
// `m_paymentTerminal` may still be null, and some or all signals are not connected.
bool Core::init()
{
    if (!applySettings())
        return false;
    setUpLink();
    // Has to precede the connections: `connectHeldPayments()`, for one, hands `m_ordersDb` on at
    // once to resume unfinished payments.
    if (!createDevices() || !setUpPaymentTypes())
        return false;

    // Qt calls the slots of one signal in the order in which they were connected, so moving these
    // calls can change behaviour wherever two of them use the same signal.
    connectMenu();
    connectTheme();
    connectVisit();
    connectScanner();
    connectLoyaltyRequests();
    connectLoyaltyAnswers();
    connectOffers();
    connectTerminal();
    connectHeldPayments();
    connectOrder();
    connectPrinting();
    connectReceipt();
    connectShift();
    connectRefund();

    storeOwnPictures();
    m_data.setUniversalGroup(m_settings.showAllMenuGroup());
    // The path is known only once `applySettings()` has parsed the theme.
    m_fileWatcher->addPath(m_theme->imgPath());
    setUpChart();
    if (!startHttpServer())
        return false;

    m_data.loadCached();
    loadThemeTranslations();
    // The outcome arrives through `addDevicesFinished`, which `createFiscalBackend()` connected
    // earlier, so a true result from `init()` does not say that the devices were added.
    m_fiscalBackend->addDevices(m_fiscalDevices);
    qCInfo(CORE, "Core init finished");
    return true;
}

QString Core::configFile(const QString &name) const
{
    // With debugging on, "settings.ini" becomes "./settings.ini", relative to the working
    // directory.
    return (m_debug ? QStringLiteral(".") : configDirectory) + QDir::separator() + name;
}

bool Core::applySettings()
{
    qCDebug(CORE, "LOADING SETTINGS");
    m_settings.setFilename(configFile(QStringLiteral("settings.ini")));
    m_settings.loadSettings();
    if (!m_settings.isValid())
        return false;

    m_data.setSettingsParam(QStringLiteral("scanQuickAddMode"), QString::number(int(m_settings.scanQuickAddMode())));
    if (m_settings.preorderMode())
        m_machine->setMode(QStringLiteral("preorder"));
    m_machine->setPrefiscal(m_settings.prefiscalMode());
    // The divisor is a floating-point number so that fractions survive: 250 gives 0.25, where an
    // integer division would give 0.
    m_spy->setDisabledTimeout(m_settings.scanDelayTimeout() / 1000.0);
    // Any value other than exactly "dineIn", an empty one included, counts as taken away.
    set_orderInside(m_settings.defaultOrderType() == QLatin1String("dineIn"));
    // Either list can make the settings unusable. If the delivery types are turned down, the
    // identifier types are not even tried.
    if (!m_customer.update_deliveryMethods(m_settings.externalChequeDeliveryTypes())
        || !m_customer.update_identifierTypes(m_settings.identifierTypes()))
        return false;
    m_customer.update_registerNotFoundUsers(m_settings.registerNotFoundUsers());
    basket()->setSubmitTimeout(m_settings.submitBasketTimeout());

    const QString directory = themeDirectory.isEmpty() ? QCoreApplication::applicationDirPath() : themeDirectory;
    m_theme->parseFromFile(directory + QLatin1String("/visualconfig"));
    return true;
}

// Copies the settings into the chart, which the caller starts only after construction, so the
// values are in place before its first state is entered.
void Core::setUpChart()
{
    m_machine->setShowReceiptTimer(m_settings.receiptShowMinimumTimeout());
    qCInfo(CORE) << "Receipt shown reset timer set to:" << m_settings.receiptShowMinimumTimeout();
    m_machine->setFinScrInteractTimer(m_settings.finalPageInteractTimeout());
    qCInfo(CORE) << "Final screen interactions timer set to:" << m_settings.finalPageInteractTimeout();
    m_machine->setResetTimer(m_settings.userSessionTimeout());
    qCInfo(CORE) << "Session reset timer set to:" << m_settings.userSessionTimeout();
    m_machine->setSessionWarnTimer(m_settings.userSessionWarningTimeoutDelta());
    qCInfo(CORE) << "Session reset warning timer set to:" << m_settings.userSessionWarningTimeoutDelta();
    m_machine->setOrderNumberSkip(m_settings.allowReceiptPageSkip());
    m_machine->setShowOrderConfigPage(m_settings.showOrderTypePage());
}

// One unknown or invalid name rejects the whole configuration, and `m_customer` then gets no types
// at all. A name listed twice ends up as one entry, since the hash is keyed by name.
bool Core::setUpPaymentTypes()
{
    const QHash<QString, PaymentType> presets = Payments::paymentTypePresets();
    QHash<QString, PaymentType> types;
    // Card payment is added whatever the settings list, so the result holds at least this type and
    // the presets must know it.
    const QStringList names = m_settings.externalPaymentTypes() << QStringLiteral("card");
    for (const QString &name : names) {
        if (!presets.contains(name) || !presets[name].isValid) {
            qCCritical(CORE, "Can't add external payment type %s: no such type", qUtf8Printable(name));
            return false;
        }
        types.insert(name, presets[name]);
    }
    m_customer.setPayments(types);
    return true;
}

bool Core::createDevices()
{
    // Logs and yields false in one expression, so that each check below can return it directly.
    const auto fail = [](const char *message) {
        qCCritical(CORE, "%s", message);
        return false;
    };

    createFiscalBackend();
    const auto fiscalDevices = fillFiscalDevicesInfo();
    if (!fiscalDevices)
        return fail("Failed to fill fiscal devices info, check settings file");
    m_fiscalDevices = *fiscalDevices;

    QStringList names;
    for (const veskfp::AddDeviceInfo &device : *fiscalDevices)
        names.append(device.name);
    // Gets the same names under which the backend will later know the devices, so both must come
    // from this one list.
    m_fiscalScheduler = new FiscalScheduler({names, m_settings.fiscalSchedule()}, this);
    if (!m_fiscalScheduler->isValid())
        return fail("Failed to create FiscalScheduler instance, check settings file");

    m_ordersDb = OrdersDB::create(OrdersDB::Databases::QSQLITE, {}, this);
    // The null check has to come first, as `isValid()` is called through the pointer.
    if (!m_ordersDb || !m_ordersDb->isValid())
        return fail("Failed to create OrdersDB instance");

    m_paymentTerminal = VeskPayment::create(m_settings.terminalArgs(), this);
    if (!m_paymentTerminal || !m_paymentTerminal->isValid())
        return fail("Could not create VeskPayment instance, check settings file");
    const QString processor = m_paymentTerminal->processorName();
    update_isPinpadDummy(processor == QLatin1String("Dummy") || processor == QLatin1String("RemoteDummy"));
    return true;
}

// Null means that the first device has no parameters, which stops the start. The second device is
// optional: without a type it is left out silently.
std::optional<QList<veskfp::AddDeviceInfo>> Core::fillFiscalDevicesInfo() const
{
    const auto typeOf = [](const QVariantMap &args) { return args.value(QStringLiteral("type")).toString(); };
    const QVariantMap first = m_settings.fpArgs();
    const QVariantMap second = m_settings.fpArgs2();
    if (first.isEmpty()) {
        qCCritical(CORE, "Not provided parameters for fiscal device");
        return std::nullopt;
    }

    // The digit keeps the names apart when both devices are of one type: two of type "A" become
    // "A1" and "A2".
    QList<veskfp::AddDeviceInfo> devices{{typeOf(first) + QLatin1Char('1'), first}};
    if (!typeOf(second).isEmpty())
        devices.append({typeOf(second) + QLatin1Char('2'), second});
    return devices;
}

void Core::createFiscalBackend()
{
    using veskfp::VeskFPBackend;

    m_fiscalBackend = new VeskFPBackend(this);
    m_fiscalSession = new FiscalSession(m_fiscalBackend, this);
    // Slips are kept only if they are printed at all and are meant to follow the receipt; either
    // setting alone is not enough.
    const bool keepsSlips = m_settings.printPaymentAndReturnSlips() && m_settings.printSlipsAfterReceipts();
    m_slips = std::make_unique<TerminalSlips>(m_fiscalBackend, m_fiscalSession, keepsSlips);
    // Connected before `init()` adds the devices, so that their result cannot be missed.
    connect(m_fiscalBackend, &VeskFPBackend::addDevicesFinished, this, &Core::addFiscalDevicesFinished);
    connect(m_fiscalBackend, &VeskFPBackend::sessionActiveChanged, model(), &TheDataModel::update_fiscalSessionActive);
}

bool Core::startHttpServer()
{
    const QVariantMap systemInfo{{QStringLiteral("bootId"), QString::fromLatin1(QSysInfo::bootUniqueId())},
                                 {QStringLiteral("deviceName"), QSysInfo::prettyProductName()},
                                 {QStringLiteral("deviceType"), QSysInfo::productType()},
                                 {QStringLiteral("deviceVersion"), QSysInfo::productVersion()}};
    const auto tellLayout = [this] { m_httpServer.addPayload(QStringLiteral("Theme"), m_theme->layout()); };
    // Called once by hand because the theme was parsed before the connection below existed; later
    // layouts come through the signal.
    tellLayout();
    connect(m_theme, &Theme::layoutChanged, this, tellLayout);

    m_httpServer.httpServerInit(m_machine, m_settings.port(), m_settings.ip(),
                                {{QStringLiteral("Version"), QCoreApplication::applicationVersion()},
                                 {QStringLiteral("SystemInfo"), systemInfo}});
    // Without the server the kiosk counts as unable to run, because `init()` passes this result
    // on.
    if (!m_httpServer.isStarted())
        qCCritical(CORE, "Could not start internal http server");
    return m_httpServer.isStarted();
}
