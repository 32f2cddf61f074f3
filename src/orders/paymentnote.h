#pragma once

#include <QString>

#include <optional>

/// A file beside the order store that names the order which is being paid or refunded. Terminal and back office go on
/// moving the money when the kiosk dies, and nothing else would tell of it afterwards.
struct PaymentNote {
    QString userSession;
    QString orderNumber;
    QString sum;
    bool isRefund = false;

    static std::optional<PaymentNote> read();
    /// Replaces the former note, and is on the disk when it returns.
    void write() const;
    static void remove();
};
