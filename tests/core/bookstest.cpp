/*
 * Plays seeded random visits on a simulated kiosk and looks for disagreements about the money.
 * balance() notes how long the devices' lists are before a visit, cuts out what the visit has
 * added and keeps it as a Visit. fault() then compares this with the order store and the back
 * office's book, and gives the first disagreement as a text or null when there is none. Every
 * second visit, if it was paid, goes on to refund(), which judges the devices' work by the same
 * method. All visits of a seed share one kiosk, so the books of the earlier guests are checked
 * once more at the end.
 */
#include "randomrefund.h"
#include "randomvisit.h"

#include <QJsonDocument>

struct Visit;

/// Random visits with random faults, after each of which the terminal, the registrar, the order store and the back
/// office must agree about the money. Some orders are then refunded, with faults too. ZET_VISITS sets how many there
/// are, ZET_SEED where they begin.
class BooksTest : public QObject
{
    Q_OBJECT

private slots:
    void balance_data();
    void balance();
    // Uses qWarning because the filter rules in counter.cpp drop debug and info messages.
    void cleanupTestCase() { qWarning() << m_figures; }

private:
    void refund(Counter &kiosk, const Visit &sale, quint32 seed);

    // Totals over all seeds, since Qt Test runs every data row on the same object.
    QMap<QString, int> m_figures;
};

// Also the distance between the random seeds of two kiosks: visit 5 of seed 3 uses 3 * 20 + 5 =
// 65, so no two visits of a run share a number.
static constexpr int visitsPerKiosk = 20;

/// Each kind of real registrar lacks and refuses other things.
static void imitateRegistrar(ScriptedRegistrar &registrar, int kind)
{
    const QList<Operations> noTemplates{Operations::PrintTemplateDocument};
    const QList<Operations> onlyReceipts{Operations::PrintTemplateDocument, Operations::Fiscalize,
                                         Operations::PrintTextLines, Operations::PrintBarcode};
    // Kind 0 can do everything, 1 and 2 lack templates, and 3 is left without electronic receipts,
    // text lines and barcodes too. Kinds 2 and 3 also make a demand on payment or sum, which is
    // why balance() lets just these go without a receipt when nothing fiscal was paid.
    registrar.lacks = kind == 0 ? QList<Operations>() : kind == 3 ? onlyReceipts : noTemplates;
    registrar.needsPayment = kind == 2;
    registrar.needsSum = kind == 3;
}

/// What the devices have done for one guest.
struct Visit {
    QString session;
    QStringList story;
    // In hundredths, like the amounts in charges, with which it is compared directly.
    qint64 shownSum;
    QList<ScriptedTerminal::Transaction> charges;
    QList<ScriptedRegistrar::Document> documents;
    bool mayLackReceipt = false; ///< when there is nothing fiscal to pay

    // Leaves out documents that were attempted but not registered. The order of the list is kept,
    // so last() of the result is the latest receipt.
    QList<veskfp::OperationParams> registered(std::initializer_list<Operations> operations) const
    {
        QList<veskfp::OperationParams> found;
        for (const auto &document : documents) {
            if (document.isRegistered && std::count(operations.begin(), operations.end(), document.operation))
                found << document.params;
        }
        return found;
    }
    auto sales() const { return registered({Operations::PrintFiscalReceipt, Operations::Fiscalize}); }
    auto returns() const { return registered({Operations::PrintFiscalReturnReceipt}); }
    /// It is not tried again, since nobody knows how far it got.
    bool lostElectronicReceipt() const
    {
        return std::any_of(documents.begin(), documents.end(), [](const auto &document) {
            return document.operation == Operations::Fiscalize && !document.isRegistered;
        });
    }
};

// The order store's view of one guest, with its payments summed by kind in hundredths. When the
// store has no row for the session, row is empty and the order reads as unpaid.
struct StoredOrder {
    StoredOrder(const Counter &kiosk, const QString &session)
        : row(kiosk.storedOrder(session))
        , isPaid(!row.value("paymentInfo").isNull())
    {
        for (const QJsonValue payment : QJsonDocument::fromJson(row.value("paymentInfo").toByteArray()).array()) {
            // Rounds instead of cutting off, because a decimal amount is seldom exact as a double:
            // 1.15 * 100 gives 114.99999999999999, which must become 115.
            const qint64 amount = qRound64(payment["amount"].toDouble() * 100);
            // The store writes "CARD" where the back office's book has "Card". Without the
            // renaming the two maps in faultInMoney() could never be equal. Several payments of
            // one kind are added up.
            payments[payment["key"] == "CARD" ? "Card" : payment["key"].toString()] += amount;
            fiscalSum += payment["isFiscalType"].toBool() ? amount : 0;
        }
    }

    // Must stay declared before isPaid: members are initialized in the order of declaration, and
    // isPaid is worked out from row.
    QVariantMap row;
    bool isPaid;
    Booked payments;
    qint64 fiscalSum = 0;
};

// The order of the checks matters, as later ones build on earlier ones: once a second charge is
// ruled out, the first charge is all that the card has paid.
static const char *faultInMoney(const Counter &kiosk, const Visit &visit)
{
    const OrderBook &book = kiosk.backOffice.answers.orders;
    const StoredOrder order(kiosk, visit.session);
    const auto calls = kiosk.calls("finalize");
    const auto isOwn = [&](const QJsonObject &call) { return call["userSession"] == visit.session; };

    if (visit.charges.size() > 1)
        return "the card was charged twice";
    if (!visit.charges.isEmpty() && visit.charges[0].amount != visit.shownSum)
        return "the card was charged another sum than the guest saw";
    // value(0) gives a default transaction when the card was not charged, where an index would run
    // past the end.
    if (order.payments.value("Card") != visit.charges.value(0).amount)
        return "the store does not hold what the card was charged";
    // The recorded calls come from all guests of this kiosk, so they are filtered by session
    // first.
    if (std::count_if(calls.begin(), calls.end(), isOwn) > 1)
        return "the order was placed twice";
    const auto countsAsPaid = [&](const QJsonObject &call) { return isOwn(call) && call["paidOnKiosk"].toBool(); };
    // An order with nothing left to pay may count as paid without any payment, hence the look at
    // the rest.
    if (!order.isPaid && std::any_of(calls.begin(), calls.end(), countsAsPaid) && book.rest(visit.session) != 0)
        return "an order counts as paid, and nobody has paid";
    if (!order.isPaid) {
        // An unpaid guest may still have payments in the back office's book, but only if the order
        // was placed there.
        const bool holdsMoney = !book.payments(visit.session).isEmpty();
        return holdsMoney && !book.isPlaced(visit.session) ? "money is held for a guest without an order" : nullptr;
    }

    if (!book.isPlaced(visit.session) || !order.row["sendStatus"].toBool())
        return "a paid order has not reached the back office";
    // The space behind the number keeps order 12 from being taken for order 123.
    if (!kiosk.messages().filter("refused the card payment of order " + book.number(visit.session) + ' ').isEmpty())
        return nullptr; // the staff put it right
    if (book.payments(visit.session) != order.payments)
        return "the back office has other payments than the store";
    return book.rest(visit.session) != 0 ? "the payments are not the order's price" : nullptr;
}

static const char *faultInReceipts(const Counter &kiosk, const Visit &visit)
{
    const StoredOrder order(kiosk, visit.session);
    const auto sales = visit.sales();
    // Holds for every registered receipt, including those that were returned later.
    for (const veskfp::OperationParams &receipt : sales + visit.returns()) {
        if (linesSum(receipt) != fiscalPaymentsSum(receipt))
            return "a receipt's lines are not its fiscal payments";
    }

    // Receipts that still count: two sales and one return leave 1.
    const int standing = sales.size() - visit.returns().size();
    // Without payment every receipt must have been returned, and the store must not have a row at
    // all.
    if (!order.isPaid)
        return standing != 0       ? "a receipt stands for nothing"
            : !order.row.isEmpty() ? "an unpaid order is stored"
                                   : nullptr;
    // Nobody knows whether a lost electronic receipt was issued, so none standing is accepted,
    // provided that the staff got a message about it.
    if (standing == 0 && visit.lostElectronicReceipt())
        return kiosk.messages().contains("Failed to print receipt") ? nullptr : "nobody was told of a lost receipt";
    if (!order.row["fiscalizeStatus"].toBool())
        return "a receipt is still owed";
    if (standing == 0 && visit.mayLackReceipt && order.fiscalSum == 0)
        return nullptr;
    if (standing != 1)
        return "a paid order has not exactly one receipt";
    // A receipt that comes first counts as fiscal whatever the guest then pays with, even a gift card.
    const bool mayCountGiftCard = kiosk.machine.getPrefiscal() && order.payments.contains("GIFT_CARD");
    // One receipt stands here, so there is at least one sale. The last one is compared, because an
    // earlier one that was returned may have had another sum.
    if (!mayCountGiftCard && fiscalPaymentsSum(sales.last()) != order.fiscalSum)
        return "the receipt is not what was paid";
    return nullptr;
}

static const char *fault(const Counter &kiosk, const Visit &visit)
{
    const char *money = faultInMoney(kiosk, visit);
    return money ? money : faultInReceipts(kiosk, visit);
}

static QByteArray complaint(const char *fault, const Visit &visit)
{
    return QByteArray(fault) + ": " + visit.story.join(' ').toUtf8();
}

// refund holds all that was done since the first request, not just the latest attempt, so a
// repetition shows up as a second entry. In it, charges are the terminal's refunds.
static const char *faultInRefund(const Visit &sale, const Visit &refund, bool isDone)
{
    const auto returns = refund.returns();
    if (refund.charges.size() > sale.charges.size() || returns.size() > 1)
        return "it was refunded twice";
    // The check above has made sure that there are no more refunds than charges, so
    // sale.charges[0] exists here.
    if (!refund.charges.isEmpty()
        && (refund.charges[0].amount != sale.charges[0].amount
            || refund.charges[0].reference != sale.charges[0].reference))
        return "the card did not get back what it was charged";
    if (!returns.isEmpty()) {
        if (linesSum(returns[0]) != fiscalPaymentsSum(returns[0]))
            return "the return's lines are not its fiscal payments";
        // A lost electronic receipt is not among sales(), so there may be nothing to compare the
        // return with.
        if (!sale.lostElectronicReceipt() && linesSum(returns[0]) != linesSum(sale.sales().last()))
            return "the return is not the sale's receipt";
    }
    // A lost electronic receipt counts as one that was given, so a complete refund needs a return
    // for it too.
    const bool hadReceipt = sale.sales().size() > sale.returns().size() || sale.lostElectronicReceipt();
    const bool isComplete = refund.charges.size() == sale.charges.size() && returns.size() == int(hadReceipt);
    // An unfinished refund is no fault in itself; it becomes one when the back office has been
    // told that it is done.
    return isDone && !isComplete ? "a refund counts as done and is not" : nullptr;
}

/// The back office asks up to three times, whatever it was told; at the last time nothing goes wrong.
void BooksTest::refund(Counter &kiosk, const Visit &sale, quint32 seed)
{
    // Taken once before all requests, so that each Visit built below covers every attempt so far.
    const int refunds = kiosk.terminal().refunds.size();
    const int documents = kiosk.registrar().documents.size();
    const auto reportedDone = [&] {
        // Compares the whole call, so a report with another status or message does not count as
        // done.
        return kiosk.calls("PaymentReturned")
            .contains({{"userSession", sale.session}, {"refundStatus", true}, {"message", "All ok"}});
    };

    // Staff may have closed the shift at the printer, where the kiosk finds out only now and opens the next one.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.registrar().shift == veskfp::ShiftState::Opened; }));
    RandomRefund staff(kiosk, seed);
    // Draws 0, 1 or 2 and counts down to 0. A draw of 2 makes three requests with 2, 1 and 0
    // faults, and a draw of 0 makes a single one without any.
    for (int faults = QRandomGenerator(~seed).bounded(3); faults >= 0; --faults) {
        const bool isOver = staff.run(faults);
        const Visit refund{sale.session, sale.story + staff.story, sale.shownSum, kiosk.terminal().refunds.mid(refunds),
                           kiosk.registrar().documents.mid(documents)};
        QVERIFY2(isOver, complaint("the refund does not end", refund));
        const char *fault = faultInRefund(sale, refund, reportedDone());
        QVERIFY2(!fault, complaint(fault, refund));
        // Earlier requests may fail without a report of success, but the one without faults must
        // bring it.
        QVERIFY2(faults > 0 || reportedDone(), complaint("the refund is not reported", refund));
        m_figures["refund requests"] += 1;
        m_figures["refund faults"] += faults;
    }
    m_figures["refunded orders"] += 1;
}

void BooksTest::balance_data()
{
    QTest::addColumn<int>("seed");
    const int visits = qEnvironmentVariable("ZET_VISITS", "80").toInt();
    const int first = qEnvironmentVariableIntValue("ZET_SEED");
    // By default 80 / 20 = 4 rows with the seeds 0 to 3. ZET_SEED=7 would make them 7 to 10. The
    // division drops a remainder, so 90 visits give 4 rows as well.
    for (int seed = first; seed < first + visits / visitsPerKiosk; ++seed)
        QTest::addRow("%d", seed) << seed;
}

void BooksTest::balance()
{
    QFETCH(int, seed);
    // Four seeds in a row cover both settings in every combination: 0 has neither, 1 only the
    // first, 2 only the second and 3 both.
    Counter kiosk({{"General/prefiscalMode", seed % 2 == 1}, {"Printing/printSlipsAfterReceipts", seed % 4 > 1}});
    QVERIFY(kiosk.start());
    // Shortens the interval to 50 ms, so that orders which did not get through are sent again
    // while the test waits.
    kiosk.core().findChild<QTimer *>("resendTimer")->start(50);

    QList<Visit> visits;
    for (int number = 0; number < visitsPerKiosk; ++number) {
        // Changes after every second visit: 0 and 1 have kind 0, 6 and 7 have kind 3, and 8 starts
        // over. As only even visits are refunded, each kind meets both cases.
        const int registrarKind = number / 2 % 4;
        imitateRegistrar(kiosk.registrar(), registrarKind);
        const int charges = kiosk.terminal().payments.size();
        const int documents = kiosk.registrar().documents.size();
        RandomVisit guest(kiosk, seed * visitsPerKiosk + number);
        QVERIFY2(guest.run(), qPrintable(guest.story.join(' ')));

        // Not checked at once, so that a failure can be reported below together with the visit's
        // story.
        const bool isIdle = kiosk.waitForIdle();
        // An order that was refused once more waits for the next maintenance.
        if (isIdle && StoredOrder(kiosk, kiosk.session).row["sendStatus"] == 0)
            kiosk.backOffice.call("MenuChanged");
        const Visit visit{kiosk.session,
                          guest.story,
                          guest.shownSum,
                          kiosk.terminal().payments.mid(charges),
                          kiosk.registrar().documents.mid(documents),
                          registrarKind >= 2};
        QVERIFY2(isIdle, complaint("the kiosk is not idle", visit));
        // Waits for the fault to go away instead of checking once, since orders may be sent again
        // and answers may arrive after the guest has left.
        QVERIFY2(kiosk.waitUntil([&] { return kiosk.isReadyForGuest() && !fault(kiosk, visit); }),
                 complaint(fault(kiosk, visit), visit));

        visits << visit;
        m_figures["visits"] += 1;
        m_figures["faults"] += guest.faultCount;
        m_figures["paid orders"] += StoredOrder(kiosk, visit.session).isPaid;
        m_figures["card payments"] += visit.charges.size();
        m_figures["receipts"] += visit.sales().size();
        m_figures["returns"] += visit.returns().size();
        m_figures["lost electronic receipts"] += visit.lostElectronicReceipt();

        if (number % 2 == 0 && StoredOrder(kiosk, visit.session).isPaid)
            refund(kiosk, visit, seed * visitsPerKiosk + number);
        // A failed check inside refund() only leaves refund(). Without this the loop would go on
        // with a kiosk whose books are already wrong.
        if (QTest::currentTestFailed())
            return;
    }

    // No late answer has upset an earlier guest's books.
    for (const Visit &visit : visits)
        QVERIFY2(!fault(kiosk, visit), complaint(fault(kiosk, visit), visit));
    for (const char *method : {"resendOrder", "holdPayment", "cancelPayment"})
        m_figures[method] += kiosk.calls(method).size();
}

QTEST_GUILESS_MAIN(BooksTest)
#include "bookstest.moc"
