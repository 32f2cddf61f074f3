#pragma once

#include "guest.h"
#include "screens.h"
#include "wholekiosk.h"

/// The whole program with its screens, the demo restaurant's theme folder and a loyalty programme. While it exists,
/// any warning of the QML engine fails the test.
class ShownKiosk : public WholeKiosk
{
public:
    explicit ShownKiosk(const QVariantMap &settings = {}, const QString &layout = QStringLiteral("basic"));
    ~ShownKiosk() override;

    void removeThemeFolder();
    /// Shows the window. The charts start by themselves.
    Guest &open();
    /// Opens, and waits until a guest could begin.
    Guest &openForGuest(const Guest::Place &place = Guest::Place::current());
    void awaitIdle(const Guest::Place &place = Guest::Place::current());

    /// An order to the back office, such as "ReturnPayment 1234"; see its README.
    void tell(const QString &order);
    /// Puts an item over the theme's window, and fails the test if it has a fault.
    QQuickItem *create(const QByteArray &qml);

    Screens &screens() { return *m_screens; }
    Basket &basket() { return *core().storage()->basket(); }
    /// The basket's lines, such as "2 Cola".
    QStringList lines();
    void awaitLines(const QStringList &expected, const Guest::Place &place = Guest::Place::current());

private:
    std::unique_ptr<Screens> m_screens;
    std::unique_ptr<Guest> m_guest;
};
