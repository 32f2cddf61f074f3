#pragma once

#include "activestate.h"
#include "backofficeserver.h"
#include "core.h"
#include "loyaltymachine.h"
#include "scriptedregistrar.h"
#include "scriptedterminal.h"
#include "uieventspy.h"

#include <QTemporaryDir>

#include <memory>

/// The whole program but its screens: `Core` with both charts, in a temporary folder that stands for all fixed paths,
/// and the stand-in back office at the other end of a real socket. Only one may exist at a time.
///
/// What a kiosk would only wait for is short here: the pauses before a payment, between two rounds of maintenance, two
/// tries to connect and two looks at a device. Time limits are as they are; `expire()` ends one.
class WholeKiosk : public QObject
{
    Q_OBJECT

public:
    /// `settings` go over those of a kiosk with scripted devices, by "Group/key": {"FP/type", "Dummy"}. The theme's
    /// file names the `layout`, and so does the back office. The program needs that layout's resource folder.
    explicit WholeKiosk(const QVariantMap &settings = {}, const QString &layout = QStringLiteral("basic"));
    ~WholeKiosk() override;

    /// Holds settings.ini, content.json, visualconfig.json, the theme's "img", and all that the kiosk writes.
    QTemporaryDir folder;
    BackOfficeServer backOffice;
    DieMaschine machine;
    LoyaltyMachine loyaltyMachine;
    UIEventSpy spy; ///< filters the application's events
    /// Stands in for the screens, without whose word the theme stays pending. Off for a test that has screens.
    bool confirmsTheme = true;

    /// Made by the first call, so that files can be put into the folder before.
    Core &core();
    /// Starts the charts and waits until a guest could begin.
    [[nodiscard]] bool start();

    ScriptedTerminal &terminal();
    ScriptedRegistrar &registrar(int index = 0);

    /// Where the guest is; the state of a held payment is left out.
    QString state() const { return activeState(machine, false); }
    /// False, with a warning that says where the kiosk is, when it does not come to that.
    [[nodiscard]] bool waitUntil(const std::function<bool()> &condition);
    [[nodiscard]] bool waitFor(const QString &state);
    /// Idle, with the last guest cleared away and the fiscal session ended.
    [[nodiscard]] bool waitForIdle();
    bool isReadyForGuest() const;
    /// The time of a running timer of the chart or of `Core` is over, such as "afterErrorTimer".
    void expire(const QString &timerName);

    /// The parameters of each request of that method which the back office got; a repeated one counts once.
    QList<QJsonObject> calls(const QString &method) const { return m_calls.value(method); }
    /// The texts of the incident messages.
    QStringList messages() const;

private:
    void writeSettings(const QVariantMap &settings);
    void shortenPauses();
    void onRequest(const QJsonObject &message);

    QHash<QString, QList<QJsonObject>> m_calls;
    QSet<QString> m_requestIds;
    bool m_isCleared = false;
    std::unique_ptr<Core> m_core;
};
