#pragma once

#include "restaurant.h"

/// Which settings an order needs.
enum Mode { PaysHere, MayGetMail, GetsReceiptFirst, PaysAtCashDesk };

/// What not every registrar can do.
enum Ability {
    PrintsText = 1, ///< beside its receipts
    SendsReceipts = 2, ///< without printing them
    ChecksCodes = 4, ///< of marked goods that are not sold without
    RefusesCodes = 8, ///< every one of them
    TakesNoSum = 16, ///< a receipt of 0.00
    TakesNoPayment = 32 ///< even one that names no payment
};

struct RegistrarKind {
    const char *name;
    const char *terminal; ///< beside it; one that gives no slip stands beside a registrar that would not print it
    int abilities;
};

/// A step is false when the guest gets stuck.
using Step = bool (*)(Restaurant &);
bool nothing(Restaurant &);
bool takesNumber(Restaurant &);

struct Order {
    const char *name;
    Mode mode;
    Step shops; ///< from the menu, and back to it
    Step pays; ///< from "Pay" in the cart
    Payments payments; ///< as the back office has booked them
    Step changesCart = nothing;
    int needs = 0; ///< the abilities without which it is not to be had
    Step leaves = takesNumber; ///< until the kiosk is idle
    Step isFollowedBy = nothing; ///< before its refund

    bool isPaidHere() const;
    /// Not on that of a guest who wants none, or whose receipt says that the order could not be sent.
    bool hasNumberOnPaper(int abilities) const;
    /// The receipts of its sale and of its refund, as a registrar with these abilities takes them.
    QStringList receipts(int abilities) const;
};

const QList<RegistrarKind> &registrarKinds();
/// Those of one mode follow each other.
const QList<Order> &orderKinds();

/// The kiosk's settings in that mode.
QByteArray settingsFor(Mode mode);
/// The menu that the orders are from.
QByteArray menuForOrders();
