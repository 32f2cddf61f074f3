#pragma once

#include "wholekiosk.h"

#include <QTest>

using Operations = veskfp::FiscalPrinter::Operations;
using veskfp::PrintStatus;

/// The kiosk with somebody at it, who does what the screens would. A step is false when it does not end as it should.
class Counter : public WholeKiosk
{
public:
    using WholeKiosk::WholeKiosk;

    Data &data() { return *core().storage(); }
    Basket &basket() { return *data().basket(); }
    Customer &customer() { return *core().customer(); }

    /// The guest session of the last visit.
    QString session;

    [[nodiscard]] bool beginVisit();
    /// A whole visit up to the choice of payment. The burger costs 289.00.
    [[nodiscard]] bool order(const QStringList &goods = {"classic-burger"});
    [[nodiscard]] bool toPayment();
    void choose(const QString &paymentType);
    /// When nothing is left to pay.
    void passWithoutPayment();
    /// Has the back office hold that much of a gift card.
    [[nodiscard]] bool redeem(double amount);
    /// Waits for the order's number and leaves.
    [[nodiscard]] bool takeOrder();
    [[nodiscard]] bool buyByCard();
    /// Waits for that error's page and ends it.
    [[nodiscard]] bool dismiss(const QString &errorState);
    /// The restaurant runs out of the product or has it again, and the back office says so.
    void changeStopList(const QString &product, bool isSold);
    [[nodiscard]] bool waitForMessage(const QString &text);

    /// The row of the order store, by column; empty when there is none.
    QVariantMap storedOrder(const QString &userSession) const;
    QMap<QString, qint64> bookedPayments() const { return backOffice.answers.orders.payments(session); }
    QList<veskfp::OperationParams> receipts() { return registrar().registered(Operations::PrintFiscalReceipt); }
    QList<veskfp::OperationParams> returns() { return registrar().registered(Operations::PrintFiscalReturnReceipt); }
    /// Every line of free text that was printed.
    QStringList printedText();
};

/// A new kiosk with the orders that the former one has left on the disk.
std::unique_ptr<Counter> successorOf(std::unique_ptr<Counter> kiosk);

using Booked = QMap<QString, qint64>;

/// In hundredths, as a registrar reckons: from the price of one unit.
qint64 linesSum(const veskfp::OperationParams &receipt);
qint64 fiscalPaymentsSum(const veskfp::OperationParams &receipt);

inline const BackOfficeServer::Treatment refused{.refusal = MethodAnswers::refusal(1, "No")};
inline const BackOfficeServer::Treatment internalError{.refusal = MethodAnswers::refusal(1, "Internal Error")};
inline const BackOfficeServer::Treatment ignored{.isIgnored = true};

/// The answer to "holdPayment" for a QR payment of so many hundredths.
inline BackOfficeServer::Treatment held(int sum, const QJsonValue &receipt,
                                        const QJsonObject &transactionData = {{"RRN", "1"}})
{
    const QJsonObject result{
        {"approvedSum", sum}, {"paymentSystemKey", "SBP"}, {"receipt", receipt}, {"transactionData", transactionData}};
    return {.refusal = {{"result", result}}};
}
