#pragma once

#include "backofficeserver.h"
#include "bank.h"
#include "kioskprocess.h"
#include "piritregistrar.h"

/// The installed kiosk with all that it talks to.
class Restaurant : public QObject
{
public:
    explicit Restaurant(const QString &logFolder);

    /// One of the back office's `Commands`.
    void tell(const QString &order);
    /// How often the kiosk has called that method.
    int calls(const QString &method) const { return m_calls.value(method); }
    /// As the kiosk has last submitted it.
    bool isInBasket(const QString &product) const;
    bool awaitCall(const QString &method, int formerCalls);
    bool awaitState(const QString &state);
    /// The kiosk answers the order with a call of the method, and is then idle.
    bool comesBackAfter(const QString &order, const QString &method);
    /// Makes the goods that have a barcode dearer than in the demo menu by that much.
    void raisePrices(int amount);

    const QString logFile;
    BackOfficeServer backOffice;
    Bank bank;
    PiritRegistrar registrar;
    KioskProcess kiosk;
    RemoteGuest &guest = kiosk.admitGuest();

private:
    QHash<QString, int> m_calls;
    QJsonArray m_dishes;
};
