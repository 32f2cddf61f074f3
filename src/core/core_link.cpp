/*
 * Prepares the link to the iiko server, opens it once the fiscal devices are known and follows its
 * state. setUpLink must come first: it fills in the parameters and makes the connections, and
 * readyToConnectIiko is emitted for the first usable device list only. addFiscalDevicesFinished
 * adds the last authorisation parameter and emits that signal, on which onReadyToConnectIiko opens
 * the connection. onAuthorized and onConnectionLost then keep the model's connected state in step
 * with the link. Incidents go out over the same link, and m_restarter filters repeats before most
 * of them.
 */
#include "core.h"

#include "corelog.h"
#include "enumname.h"

#include <QHostInfo>
#include <QNetworkInterface>

static constexpr int discoveryPort = 10001;
static constexpr int criticalLevel = 3;

// Nothing is opened yet. The authorisation tells what the fiscal devices can do, so the link waits for them.
void Core::setUpLink()
{
    m_iiko.addAuthParam(QStringLiteral("zetId"), m_settings.tid());
    m_iiko.addAuthParam(QStringLiteral("states"), QVariantList{10, 12, 15});

    HostInfo host = getHostInfo();
    // Each override replaces only its own value, so a configured host name still goes with the
    // detected MAC, and the other way round.
    if (!m_settings.overrideHostname().isEmpty()) {
        host.hostName = m_settings.overrideHostname();
        qCInfo(CORE) << "Overriding hostname with:" << host.hostName;
    }
    if (!m_settings.overrideMAC().isEmpty()) {
        host.macAddress = m_settings.overrideMAC();
        qCInfo(CORE) << "Overriding MAC with:" << host.macAddress;
    }

    // With discovery the address is not known yet, so the media manager gets it from hostFound.
    // Otherwise the link and the media manager both take it from the settings at once.
    if (m_settings.autoDiscovery()) {
        m_iiko.setAutoConnectionParams(discoveryPort, host.hostName, host.macAddress);
        connect(&m_iiko, &IikoConnector::hostFound, &m_mediaManager, &MediaManager::setHost);
    } else {
        QUrl url(m_settings.iikoHost());
        url.setPort(m_settings.iikoPort());
        m_iiko.setConnectionParams(url, host.hostName, host.macAddress);
        m_mediaManager.setHost(url);
    }

    // Queued, so that addFiscalDevicesFinished can finish and tell the model of its success before
    // the connection is opened.
    connect(this, &Core::readyToConnectIiko, this, &Core::onReadyToConnectIiko, Qt::QueuedConnection);
    connect(&m_iiko, &IikoConnector::onRegistered, &m_settings, &Settings::saveTid);
    connect(&m_iiko, &IikoConnector::onAuthorized, this, &Core::onAuthorized);
    connect(&m_iiko, &IikoConnector::connectionLost, &m_mediaManager, &MediaManager::stopRequester);
    // Not before the menu, which on a slow line would not arrive beside them.
    connect(&m_iiko, &IikoConnector::menuUpdatedChanged, &m_mediaManager, [this](bool isPending) {
        if (!isPending)
            m_mediaManager.startRequester();
    });
    connect(&m_iiko, &IikoConnector::connectionLost, this, &Core::onConnectionLost);
    connect(&m_iiko, &IikoConnector::connectionStateChanged, this, &Core::connectionStateChanged);

    connect(&m_iiko, &IikoConnector::onBlockTerminal, m_machine, &DieMaschine::setDisabled);
    connect(&m_iiko, &IikoConnector::onUnblockTerminal, m_machine, &DieMaschine::setEnabled);
    connect(m_machine, &DieMaschine::enteredDisabled, &m_iiko, [this](const QString &reason, int level) {
        const QString message = QStringLiteral("Kiosk was disabled. Reason: %1").arg(reason);
        if (m_restarter.isNews(message))
            m_iiko.rpcSendMessage(message, level);
    });

    // Hands the link what the handler below keeps in m_restarter.unfinished. There the refunds are
    // reported first, so that whatever this leaves open in the link is already included when
    // unfinished() is read.
    m_iiko.resume(m_restarter.unfinished);
    connect(&m_restarter, &Restarter::restarting, this, [this] {
        for (const PaymentToReturn *refund : *m_paymentsToReturn) // waits for a code that nobody can enter
            reportRefund(refund->userSession(), false, QStringLiteral("Kiosk is out of service"));
        m_restarter.unfinished = m_iiko.unfinished();
    });
}

// Takes the MAC of the first interface that is up and neither loopback nor virtual, in the order
// in which Qt lists them: with a loopback, then two running network cards, the first card wins. If
// none qualifies, the MAC stays empty. That is logged but stops nothing, and setUpLink may still
// put the configured MAC in its place.
Core::HostInfo Core::getHostInfo()
{
    HostInfo host{QHostInfo::localHostName(), {}};
    const QList<QNetworkInterface> interfaces = QNetworkInterface::allInterfaces();
    for (const QNetworkInterface &interface : interfaces) {
        if (interface.flags().testFlag(QNetworkInterface::IsUp)
            && !interface.flags().testFlag(QNetworkInterface::IsLoopBack)
            && interface.type() != QNetworkInterface::Virtual) {
            host.macAddress = interface.hardwareAddress();
            qCDebug(CORE) << "Net interface: " << interface.name() << "mac addr: " << host.macAddress;
            break;
        }
    }

    qCDebug(CORE) << "macaddr" << host.macAddress;
    if (host.macAddress.isEmpty())
        qCCritical(CORE, "Core::getHostInfo Device %s doesn't have any real network interface.",
                   qUtf8Printable(host.hostName));
    else
        qCDebug(CORE, "Core::getHostInfo %s|%s|", qUtf8Printable(host.hostName), qUtf8Printable(host.macAddress));
    return host;
}

// Code 1 or an empty device list disables the kiosk and returns before readyToConnectIiko.
// m_fiscalDevicesInfo stays unset then, so a later call that brings devices can still open the
// link.
void Core::addFiscalDevicesFinished(const veskfp::AddDevicesResult &result)
{
    if (result.code == 1)
        return m_machine->setDisabled(FiscalPrinterConnectionError, result.message);
    if (result.devices.isEmpty()) {
        return m_machine->setDisabled(FiscalPrinterConnectionError,
                                      QStringLiteral("Could not get device info from fiscal backend"));
    }

    bool hasDummy = false;
    // The device with the least support decides for the whole kiosk. Two devices with Full give
    // Full, but Full beside a lower value gives the lower one.
    auto minimalMarkingSupport = veskfp::MarkingSupport::Full;
    for (const veskfp::FiscalPrinter::DeviceFullInfo &device : result.devices) {
        hasDummy = hasDummy || device.typeInfo.type == veskfp::FiscalPrinter::DeviceType::Dummy;
        minimalMarkingSupport = std::min(minimalMarkingSupport, device.info.markingSupport);
    }
    update_isFiscalPrinterDummy(hasDummy);

    // Only the first usable result gets in here. A later one still refreshes the dummy flag above,
    // but neither changes the authorisation parameter nor opens the connection again.
    if (!m_fiscalDevicesInfo) {
        m_fiscalDevicesInfo = result;
        const char *support = enumName(minimalMarkingSupport);
        m_iiko.addAuthParam(QStringLiteral("markingSupportType"), QString::fromLatin1(support));
        emit readyToConnectIiko();
    }
    model()->update_initFiscalDevicesSuccess(true);
}

void Core::onReadyToConnectIiko()
{
    if (m_settings.autoDiscovery())
        m_iiko.createAutoConnection();
    else
        m_iiko.createConnection();
}

void Core::onAuthorized(bool sessionOpened, const QString &version, int workingMode, const QString &loyaltyProvider)
{
    qCInfo(CORE, "Core::onAuthorized: Authorized with server version %s", qUtf8Printable(version));
    qCInfo(CORE, "Core::onAuthorized: Changing connected state.");
    const QString settingsError = QStringLiteral("ZET settings error: %1").arg(m_settings.lastError());
    if (!m_settings.lastError().isEmpty() && m_restarter.isNews(settingsError))
        reportIncident(settingsError);
    m_customer.update_loyaltyProvider(loyaltyProvider);

    const bool isServerPreorder = workingMode != 0;
    // Every mode but 0 counts as preorder. With mode 2 and a kiosk set to no preorder, the text
    // says kiosk (disabled), plugin(enabled). The mismatch disables the machine but does not end
    // the method: the model still becomes connected and the machine still learns the session
    // state.
    if (isServerPreorder != model()->preorder()) {
        const auto word = [](bool on) { return on ? QStringLiteral("enabled") : QStringLiteral("disabled"); };
        const QString text
            = QStringLiteral("Preorder settings in kiosk and plugin do not match: kiosk (%1), plugin(%2)")
                  .arg(word(model()->preorder()), word(isServerPreorder));
        qCCritical(CORE, "%s", qUtf8Printable(text));
        m_machine->setDisabled(SettingsMismatch, text);
    }

    model()->update_connected(true);
    m_machine->onServerSessionChanged(sessionOpened);
}

void Core::onConnectionLost()
{
    qCDebug(CORE, "Core::onConnectionLost");
    model()->update_connected(false);
    // Their requests are gone with the connection, and the maintenance would wait out its whole time limit for them.
    model()->update_menuUpdateProcessing(false);
    model()->update_themeUpdateProcessing(false);
}

void Core::reportIncident(const QString &message)
{
    m_iiko.rpcSendMessage(message, criticalLevel);
}

/// For what is tried again until it succeeds. Told each time, it would drown the messages about guests' money.
void Core::reportTrouble(const QString &subject, const QString &message)
{
    // The exchange remembers the message even if isNews then refuses it. For one subject, the
    // messages A, A, B, A get past the first test as A, B, A, since only the directly preceding
    // one is compared.
    if (std::exchange(m_toldTrouble[subject], message) != message && m_restarter.isNews(message))
        reportIncident(message);
}
