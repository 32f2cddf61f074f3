/*
 * Sets up a kiosk inside the test's own process and drives it by running the event loop. The
 * constructor points the static paths into the temporary folder, opens the back office's port and
 * writes the configuration; core() builds the program on its first call, and start() runs the
 * charts. From then on waitUntil() moves everything forward, while onRequest() records what the
 * back office receives for calls().
 */
#include "wholekiosk.h"

#include "mediacache.h"
#include "qsqlite.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QFile>
#include <QJsonDocument>

static constexpr int shortPause = 10;
static constexpr int patience = 60'000; // the machine may be busy with many other tests

static void writeFile(const QString &path, const QByteArray &content)
{
    QFile file(path);
    if (!file.open(QIODevice::WriteOnly) || file.write(content) != content.size())
        qFatal("Cannot write %s", qUtf8Printable(path));
}

WholeKiosk::WholeKiosk(const QVariantMap &settings, const QString &layout)
{
    Core::configDirectory = Core::themeDirectory = folder.path();
    Data::backupPath = folder.filePath("backupMenu.json");
    Data::contentPath = folder.filePath("content.json");
    MediaCache::folder = folder.filePath("media");
    QSQLite::databasePath = folder.filePath("orders.sqlite");
    TranslationManager::cacheFile = folder.filePath("translations.json");
    VeskPayment::slipPath = folder.filePath("slip/");

    // Must come before writeSettings(), which puts the port chosen here into the settings.
    if (!backOffice.listen(QHostAddress::LocalHost))
        qFatal("The back office finds no port");
    connect(&backOffice, &BackOfficeServer::received, this, &WholeKiosk::onRequest);
    backOffice.answers.isPreorder = settings["General/preorderMode"].toBool();
    backOffice.answers.theme["layout"] = layout;

    // A copy: the scale factors go into the file alone, and the back office's theme stays as it
    // is.
    QJsonObject theme = backOffice.answers.theme;
    theme["scaleFactor"] = theme["fontScaleFactor"] = 1;
    writeFile(folder.filePath("visualconfig.json"), QJsonDocument(theme).toJson());
    writeSettings(settings);
    qApp->installEventFilter(&spy);
}

WholeKiosk::~WholeKiosk()
{
    machine.cancelDelayedEvent({}); // a chart that ends while it waits loses the event
    // Core goes first, while the machines and the spy it was given still exist. The back office
    // outlives the records that onRequest() writes to, so it is disconnected before the members
    // are destroyed.
    m_core.reset();
    backOffice.disconnect(this);
}

void WholeKiosk::writeSettings(const QVariantMap &settings)
{
    QVariantMap values{{"General/externalPaymentTypes", QStringList{"points", "giftcard", "sbp", "preorder"}},
                       {"General/scanDelayTimeout", 0},
                       {"General/submitBasketTimeout", shortPause},
                       {"General/userSessionTimeout", "1h"},
                       {"General/userSessionWarningTimeoutDelta", "59m"},
                       {"Loyalty/customerIdentifierTypes", QStringList{"phone", "card", "manual"}},
                       {"Iiko/autoDiscovery", false},
                       {"Iiko/iikoHost", "ws://127.0.0.1"},
                       {"Iiko/iikoPort", backOffice.url().port()},
                       {"HttpServer/port", 0},
                       {"Terminal/type", "Scripted"},
                       {"FP/type", "Scripted"}};
    // Entries with the same key are replaced, so the test's settings win.
    values.insert(settings);

    QString text;
    QString group;
    for (auto value = values.cbegin(); value != values.cend(); ++value) {
        // The map is sorted by key, so the entries of a group follow each other and its header is
        // written once. "FP/type" becomes "[FP]" and "type=Scripted".
        if (group != value.key().section('/', 0, 0)) {
            group = value.key().section('/', 0, 0);
            text += '[' + group + "]\n";
        }
        const bool isList = value->userType() == QMetaType::QStringList;
        text += value.key().section('/', 1) + '=' + (isList ? value->toStringList().join(',') : value->toString())
            + '\n';
    }
    writeFile(folder.filePath("settings.ini"), text.toUtf8());
}

Core &WholeKiosk::core()
{
    if (m_core)
        return *m_core;

    m_core = std::make_unique<Core>(&machine, &loyaltyMachine, false, &spy);
    connect(m_core->theme(), &Theme::colorPaletteChanged, m_core.get(), [this] {
        // Asked at each signal, so a test may still change it after the Core was made.
        if (confirmsTheme)
            m_core->themeIikoUpdate();
    });
    // Entering idle resets the mark and idleOpsFinished sets it, so a mark from an earlier visit
    // does not let isReadyForGuest() pass too soon.
    connect(&machine, &DieMaschine::enteredIdle, m_core.get(), [this] { m_isCleared = false; });
    connect(m_core.get(), &Core::idleOpsFinished, this, [this] { m_isCleared = true; });
    if (m_core->isValid())
        shortenPauses();
    return *m_core;
}

void WholeKiosk::shortenPauses()
{
    // The timers are found by their object names, so a timer renamed in the program needs the same
    // change here.
    m_core->findChild<QTimer *>("paymentDelayTimer")->setInterval(shortPause);
    machine.findChild<QTimer *>("retryTimer")->setInterval(5 * shortPause);
    machine.findChild<QTimer *>("orderNumberTimer")->setInterval(0);
    for (const auto *manager : m_core->findChildren<veskfp::FPManager *>()) {
        for (QTimer *timer : manager->findChildren<QTimer *>(QString(), Qt::FindDirectChildrenOnly))
            timer->setInterval(5 * shortPause);
    }

    // The same timer limits the opening of a connection, which may take long on a busy machine.
    connect(m_core.get(), &Core::connectionStateChanged, this, [this](ConnectionState::Type state) {
        // 10 ms while disconnected, when the timer is the pause before the next try, and 60 s in
        // the other states, when it is the limit.
        const bool pauses = state == ConnectionState::Disconnected;
        m_core->findChild<QTimer *>("reconnectTimer")->setInterval(pauses ? shortPause : patience);
    });
    for (const char *limit : {"stepTimer", "pongTimer", "pricingTimer"})
        m_core->findChild<QTimer *>(limit)->setInterval(patience);

    const auto endChecksDelay = [this] {
        // Withdraws a delayed event that was sent without an id, and submits NEXT after 10 ms in
        // its place.
        machine.cancelDelayedEvent({});
        QTimer::singleShot(shortPause, this, [this] { machine.submitEvent("NEXT"); });
    };
    machine.connectToState("CHECKS_DELAY", m_core.get(), QScxmlStateMachine::onEntry(endChecksDelay));
}

bool WholeKiosk::start()
{
    if (!core().isValid())
        return false;
    machine.start();
    loyaltyMachine.start();
    return waitForIdle();
}

ScriptedTerminal &WholeKiosk::terminal()
{
    return *core().findChild<ScriptedTerminal *>();
}

ScriptedRegistrar &WholeKiosk::registrar(int index)
{
    return *core().findChildren<ScriptedRegistrar *>().at(index);
}

bool WholeKiosk::waitUntil(const std::function<bool()> &condition)
{
    const QDeadlineTimer deadline(patience);
    QTimer wakeUp;
    // Wakes the loop every 10 ms, so that the condition and the deadline are looked at even when
    // nothing else happens.
    wakeUp.start(shortPause);
    while (!condition()) {
        if (deadline.hasExpired()) {
            qWarning() << "Waited in vain; the kiosk is in" << machine.activeStateNames(true);
            return false;
        }
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        // processEvents() leaves deferred deletions alone outside a running event loop, so without
        // this line objects given to deleteLater() would stay.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return true;
}

bool WholeKiosk::waitFor(const QString &state)
{
    return waitUntil([&] { return machine.isActive(state); });
}

bool WholeKiosk::isReadyForGuest() const
{
    return machine.isActive("IDLE") && m_isCleared && !machine.model()->fiscalSessionActive()
        && !machine.model()->conditionIdleToMaintenance();
}

bool WholeKiosk::waitForIdle()
{
    return waitUntil([this] { return isReadyForGuest(); });
}

void WholeKiosk::expire(const QString &timerName)
{
    auto *timer = machine.findChild<QTimer *>(timerName);
    if (!timer)
        timer = core().findChild<QTimer *>(timerName);
    if (!timer || !timer->isActive())
        qFatal("%s does not run", qUtf8Printable(timerName));

    // A single shot is used up by this, while a repeating timer keeps running. The signal is
    // private to QTimer, so it is emitted by name.
    if (timer->isSingleShot())
        timer->stop();
    QMetaObject::invokeMethod(timer, "timeout");
}

void WholeKiosk::onRequest(const QJsonObject &message)
{
    const QString id = message["id"].toString();
    // A request that comes again with a known id is skipped, while those without an id are all
    // recorded.
    if (!id.isEmpty() && m_requestIds.contains(id))
        return;
    m_requestIds.insert(id);
    m_calls[message["method"].toString()].append(message["params"].toObject());
}

QStringList WholeKiosk::messages() const
{
    QStringList texts;
    for (const QJsonObject &params : calls("AddMessage"))
        texts.append(params["message"].toString());
    return texts;
}
