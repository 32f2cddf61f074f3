#pragma once

#include <QStringList>

#include <optional>

/// A file beside the order store that names the order which is being paid or refunded. Terminal and back office go on
/// moving the money when the kiosk dies, and nothing else would tell of it afterwards.
struct PaymentNote {
    QString userSession;
    QString orderNumber;
    QString sum;
    /// The key of each payment that the back office holds or was asked to, as long as it may be cancelled.
    QStringList heldPayments;
    bool isRefund = false;

    static std::optional<PaymentNote> read();
    /// Replaces the former note, and is on the disk when it returns. A failure leaves no note rather than a stale one.
    void write() const;
    /// Of the note that is there, if any.
    static void setHeldPayments(const QStringList &keys);
    static void remove();
};
