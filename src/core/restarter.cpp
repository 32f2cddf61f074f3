#include "restarter.h"

#include "corelog.h"
#include "diemaschine.h"
#include "wholefile.h"

#include <QCoreApplication>
#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>

using namespace std::chrono_literals;

static constexpr int longestWait = 30; ///< in minutes

Restarter::Restarter(const DieMaschine *machine, QObject *parent)
    : QObject(parent)
    , m_machine(machine)
{
    m_timer.setObjectName(QStringLiteral("restartTimer"));
    m_timer.setSingleShot(true);
    if (qEnvironmentVariableIsEmpty("INVOCATION_ID")) // only a service has one
        return;

    QFile file(noteFile);
    if (file.open(QIODevice::ReadOnly)) {
        const QJsonObject note = QJsonDocument::fromJson(file.readAll()).object();
        m_minutes = qBound(1, note["minutes"].toInt(), longestWait);
        m_told = note["told"].toVariant().toStringList();
        unfinished = note["unfinished"].toObject();
    }
    file.remove(); // whoever starts the kiosk by hand has done something about the trouble

    connect(&m_timer, &QTimer::timeout, this, &Restarter::onTimeout);
    connect(machine->model(), &TheDataModel::connectedChanged, this, &Restarter::onStateChanged);
    connect(machine->model(), &TheDataModel::disabledChanged, this, &Restarter::onStateChanged);
    m_timer.start(std::chrono::minutes(m_minutes));
}

bool Restarter::isNews(const QString &message)
{
    if (m_told.contains(message))
        return false;
    if (m_timer.isActive())
        m_told.append(message);
    return true;
}

/// A back office that was reached and has gone away comes back by itself, and so do a menu and a shift.
bool Restarter::isStuck() const
{
    constexpr DisabledReasons untilRestart
        = SettingsMismatch | PluginInternalError | AuthorizeError | FiscalPrinterConnectionError;
    const DisabledReasons reasons = m_machine->model()->disabledReasons();
    // A paid receipt has failed twice. Somebody has to look at the registrar before the next guest pays.
    return !reasons.testFlag(FiscalPrinterError) && (!m_wasAdmitted || reasons & untilRestart);
}

/// Even a kiosk that is out of service may close its shift, send or store an order or owe a receipt, which a restart
/// forgets.
bool Restarter::isAtWork() const
{
    if (!m_machine->isRunning()) // after a fatal error
        return false;
    const TheDataModel *model = m_machine->model();
    const bool changesShift = model->sessionOpening() || model->sessionClosing()
        || (model->sessionToBeClosed() && model->initFiscalDevicesSuccess());
    return !(m_machine->isActive("DISABLED") || m_machine->isActive("CHECKS_DELAY")) || model->maintenanceProcessing()
        || model->databaseFixRequired() || model->fiscalSessionActive() || model->pendingReceipt() || changesShift;
}

void Restarter::onStateChanged()
{
    m_wasAdmitted |= m_machine->model()->connected();
    const bool wasStuck = std::exchange(m_isStuck, isStuck());
    if (m_isStuck != wasStuck)
        m_timer.start(std::chrono::minutes(m_minutes));
}

void Restarter::onTimeout()
{
    if (!m_isStuck) {
        m_minutes = 1;
        m_told.clear();
    } else if (isAtWork()) {
        m_timer.start(1s);
    } else {
        restart();
    }
}

void Restarter::restart()
{
    qCCritical(CORE, "Only a restart can bring the kiosk back into service, so it restarts");
    emit restarting();
    const QJsonObject note{{"minutes", qMin(2 * m_minutes, longestWait)},
                           {"told", QJsonArray::fromStringList(m_told)},
                           {"unfinished", unfinished}};
    if (!writeWholeFile(noteFile, QJsonDocument(note).toJson(), Readers::OwnerOnly))
        qCWarning(CORE, "Could not write %s", qUtf8Printable(noteFile));
    QCoreApplication::quit();
}
