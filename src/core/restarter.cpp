#include "restarter.h"

#include "corelog.h"
#include "diemaschine.h"
#include "wholefile.h"

#include <QCoreApplication>
#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>

using namespace std::chrono_literals;

// In minutes: what a device or the back office ends must not keep the kiosk dark for long after that. But if the
// plug-in fails on each order, each restart lets one more guest pay for one that is not placed.
static constexpr int longestWaitForOthers = 5;
static constexpr int longestWaitForOrders = 30;

Restarter::Restarter(const DieMaschine *machine, QObject *parent)
    : QObject(parent)
    , m_machine(machine)
{
    m_timer.setObjectName(QStringLiteral("restartTimer"));
    m_timer.setSingleShot(true);
    m_lostLinkTimer.setObjectName(QStringLiteral("lostLinkTimer"));
    m_lostLinkTimer.setSingleShot(true);
    m_lostLinkTimer.setInterval(1min);
    if (qEnvironmentVariableIsEmpty("INVOCATION_ID")) // only a service has one
        return;

    QFile file(noteFile);
    if (file.open(QIODevice::ReadOnly)) {
        const QJsonObject note = QJsonDocument::fromJson(file.readAll()).object();
        m_minutes = qBound(1, note["minutes"].toInt(), longestWaitForOrders);
        for (const QString &message : note["told"].toVariant().toStringList())
            m_told.insert(message, true);
        unfinished = note["unfinished"].toObject();
    }
    file.remove(); // whoever starts the kiosk by hand has done something about the trouble

    connect(&m_timer, &QTimer::timeout, this, &Restarter::onTimeout);
    connect(machine->model(), &TheDataModel::connectedChanged, this, &Restarter::onStateChanged);
    connect(machine->model(), &TheDataModel::connectedChanged, &m_lostLinkTimer, qOverload<>(&QTimer::start));
    connect(machine->model(), &TheDataModel::disabledChanged, this, &Restarter::onStateChanged);
    connect(machine, &DieMaschine::enteredCommitErrorBuy, this, [this] {
        m_isOrderLost = true;
        onStateChanged();
    });
    connect(machine, &DieMaschine::enteredPrinting, this, [this] { // the plug-in takes orders again
        m_isOrderLost = false;
        m_minutes = 1;
    });
    onStateChanged();
}

bool Restarter::isNews(const QString &message)
{
    const bool wasTold = m_told.value(message);
    if (m_timer.isActive())
        m_told.insert(message, false);
    return !wasTold;
}

/// In minutes; 0 for what needs no restart: a back office that was reached and has gone away comes back by itself,
/// and so do a menu and a shift.
int Restarter::longestWait() const
{
    const DisabledReasons reasons = m_machine->model()->disabledReasons();
    // A paid receipt has failed twice. Somebody has to look at the registrar before the next guest pays.
    if (reasons.testFlag(FiscalPrinterError))
        return 0;
    if (reasons.testFlag(PluginInternalError) && m_isOrderLost)
        return longestWaitForOrders;
    constexpr DisabledReasons untilRestart
        = SettingsMismatch | PluginInternalError | AuthorizeError | FiscalPrinterConnectionError;
    return !m_wasAdmitted || reasons & untilRestart ? longestWaitForOthers : 0;
}

/// Even a kiosk that is out of service may close its shift, or send or store an order, which a restart forgets. All of
/// that ends as soon as the device or the disk plays its part, and without them the kiosk could not sell anyway.
bool Restarter::isAtWork() const
{
    const TheDataModel *model = m_machine->model();
    const bool changesShift = model->sessionOpening() || model->sessionClosing()
        || (model->sessionToBeClosed() && model->initFiscalDevicesSuccess());
    return !(m_machine->isActive("DISABLED") || m_machine->isActive("CHECKS_DELAY")) || model->maintenanceProcessing()
        || model->databaseFixRequired() || model->fiscalSessionActive() || changesShift;
}

/// Whether a restart would do harm now that it does not do later. Each reason names what ends it.
bool Restarter::isTooEarly() const
{
    const TheDataModel *model = m_machine->model();
    // Missing at the start, it would need another restart. This run notices its return.
    const bool isRegistrarAway = model->initFiscalDevicesSuccess() && !model->fiscalDevicesOK();
    // The terminal would reconcile once more, and print a slip. Ends with "opening", or a while after the link.
    const bool isClosed = !model->isSessionWanted() && (model->connected() || m_lostLinkTimer.isActive());
    // Without an open shift or a link that can open one, only the staff can still make the receipt, who are told.
    const bool canPrintReceipt
        = model->pendingReceipt() && (model->connected() || (model->sessionOpen() && !model->sessionExpired()));
    return isRegistrarAway || isClosed || canPrintReceipt;
}

void Restarter::onStateChanged()
{
    m_wasAdmitted |= m_machine->model()->connected();
    const int longestWait = this->longestWait();
    if (std::exchange(m_longestWait, longestWait) != longestWait)
        m_timer.start(std::chrono::minutes(longestWait ? qMin(m_minutes, longestWait) : m_minutes));
}

void Restarter::onTimeout()
{
    const bool hasChart = m_machine->isRunning(); // not after a fatal error
    if (!m_longestWait)
        m_told.clear();
    else if (hasChart && (isAtWork() || isTooEarly()))
        m_timer.start(1s);
    else
        restart();
}

void Restarter::restart()
{
    qCCritical(CORE, "Only a restart can bring the kiosk back into service, so it restarts");
    emit restarting();
    const QJsonObject note{{"minutes", qMin(2 * m_minutes, m_longestWait)},
                           {"told", QJsonArray::fromStringList(m_told.keys())},
                           {"unfinished", unfinished}};
    if (!writeWholeFile(noteFile, QJsonDocument(note).toJson(), Readers::OwnerOnly))
        qCWarning(CORE, "Could not write %s", qUtf8Printable(noteFile));
    QCoreApplication::quit();
}
