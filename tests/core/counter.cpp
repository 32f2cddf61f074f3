/*
 * Plays the guest and the staff at a whole kiosk: each step sends an event or a choice to the
 * state machine and waits until the expected state is reached. The steps build on one another:
 * order() runs beginVisit() and toPayment(), and buyByCard() adds the choice of the card and
 * takeOrder(). A step gives false as soon as one of its waits fails, and the later steps rely on
 * the state that it should have reached. The rest reads back what the visit has left in the order
 * store and on the receipts.
 */
#include "counter.h"

#include <QDir>
#include <QLoggingCategory>
#include <QSqlQuery>
#include <QSqlRecord>

// A whole kiosk says a lot. QT_LOGGING_RULES="*=true" brings it back.
static void quieten()
{
    QLoggingCategory::setFilterRules("*.debug=false\n*.info=false");
}
// Runs when the application object is constructed, so a test gets the filter just by being linked
// with this file.
Q_COREAPP_STARTUP_FUNCTION(quieten)

bool Counter::beginVisit()
{
    machine.setShowReceiptTimer(3'600'000); // on a busy machine the number would go before the guest has seen it
    machine.submitEvent("START");
    const bool hasSession = waitUntil([this] { return !customer().userSession().isEmpty(); });
    // A copy, so that the visit can still be looked up after the kiosk has become idle. After a
    // failed wait it is empty.
    session = customer().userSession();
    return hasSession;
}

bool Counter::order(const QStringList &goods)
{
    if (!beginVisit())
        return false;
    for (const QString &good : goods)
        data().addGoodToBasket(good);
    return toPayment();
}

bool Counter::toPayment()
{
    if (!waitUntil([this] { return data().synchronized(); }))
        return false;
    machine.toPaymentPhase();
    machine.toPaymentPhase();
    return waitUntil([this] { return state().startsWith("PAYMENT_SELECTION"); });
}

void Counter::choose(const QString &paymentType)
{
    // With receipts printed before payment the choice is only planned at first; otherwise it takes
    // effect at once.
    if (machine.getPrefiscal())
        customer().planPaymentType(paymentType);
    else
        customer().selectPaymentType(paymentType);
}

void Counter::passWithoutPayment()
{
    machine.setBasketIsFreeDueToLoyalty();
    // In prefiscal mode even a free order goes through a choice of payment; otherwise it goes
    // straight to processing.
    if (machine.getPrefiscal())
        choose("card");
    else
        machine.toProcessing();
}

bool Counter::redeem(double amount)
{
    choose("giftcard");
    if (!waitFor("AUTH_INIT"))
        return false;
    machine.submitEvent("TO_PROC");
    if (!waitFor("EXT_CONF"))
        return false;
    customer().set_paymentAmount(amount);
    machine.toExtPaymentProc();
    // Both conditions are needed, since the external part may be idle while the state is still
    // EXT_PAY.
    return waitUntil([this] { return machine.isActive("EXTERNAL_IDLE") && state() != "EXT_PAY"; });
}

bool Counter::takeOrder()
{
    if (!waitFor("BAKED"))
        return false;
    machine.onTapOrderNumber();
    return waitForIdle();
}

bool Counter::buyByCard()
{
    if (!order())
        return false;
    choose("card");
    return takeOrder();
}

bool Counter::dismiss(const QString &errorState)
{
    if (!waitFor(errorState))
        return false;
    machine.submitEvent("AFTER_ERROR");
    return waitUntil([this] { return !machine.isActive("ERROR"); });
}

void Counter::changeStopList(const QString &product, bool isSold)
{
    // The menu is changed before the call goes out, so a kiosk that asks for it in response
    // already gets the new state.
    backOffice.answers.menu.setAllowedForSale(product, isSold);
    backOffice.call("RemainingAmountsChanged", QJsonArray{QJsonObject{{"Id", product}, {"AllowedForSale", isSold}}});
}

bool Counter::waitForMessage(const QString &text)
{
    return waitUntil([&] { return !messages().filter(text).isEmpty(); });
}

QVariantMap Counter::storedOrder(const QString &userSession) const
{
    QSqlQuery query;
    query.prepare("SELECT * FROM orders WHERE userSession=?");
    query.addBindValue(userSession);
    // Stops the whole test, because an empty result would look just like an order that was never
    // stored.
    if (!query.exec())
        qFatal("The order store cannot be read");

    QVariantMap row;
    if (query.next()) {
        for (int column = 0; column < query.record().count(); ++column)
            row.insert(query.record().fieldName(column), query.value(column));
    }
    return row;
}

QStringList Counter::printedText()
{
    QStringList lines;
    for (const veskfp::OperationParams &text : registrar().registered(Operations::PrintTextLines))
        lines += text.textLines;
    return lines;
}

std::unique_ptr<Counter> successorOf(std::unique_ptr<Counter> kiosk)
{
    // A stopover for the files: the former kiosk's folder goes with it, and the new kiosk's folder
    // does not exist until the former is gone.
    const QTemporaryDir remains;
    const auto copy = [](const QTemporaryDir &from, const QTemporaryDir &to) {
        // The pattern also takes files that SQLite keeps beside the database, such as
        // orders.sqlite-wal, which may hold the latest changes.
        const QStringList files = QDir(from.path()).entryList({"orders.*"});
        for (const QString &file : files) {
            if (!QFile::copy(from.filePath(file), to.filePath(file)))
                qFatal("Cannot copy %s", qUtf8Printable(file));
        }
    };
    copy(kiosk->folder, remains);
    kiosk.reset(); // only one may exist at a time
    kiosk = std::make_unique<Counter>();
    // QFile::copy() does not overwrite, so this has to happen before the new kiosk has created an
    // order store of its own. The caller still has to start the kiosk.
    copy(remains, kiosk->folder);
    return kiosk;
}

qint64 linesSum(const veskfp::OperationParams &receipt)
{
    qint64 sum = 0;
    // Each line is brought to hundredths by itself before it is added, not just the total.
    for (const veskfp::Position &position : receipt.positions)
        sum += (position.unitPrice() * position.amount).hundredths();
    return sum;
}

qint64 fiscalPaymentsSum(const veskfp::OperationParams &receipt)
{
    qint64 sum = 0;
    // Payments that are not fiscal add nothing, so the result can be less than what the guest has
    // paid.
    for (const veskfp::Payment &payment : receipt.payments)
        sum += payment.isFiscal ? payment.amount.hundredths() : 0;
    return sum;
}
