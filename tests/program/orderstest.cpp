/*
 * Runs each order kind with each registrar kind whose abilities cover its needs, one test row per
 * pair. A Restaurant is kept from row to row while registrar and mode stay the same, so the
 * devices' records are judged by the difference between two Ledger snapshots, not by their totals.
 * A row walks the guest from the idle screen through payment and back, then holds the back
 * office's book, the kiosk's own database and the device records against the Order. Orders paid
 * here are refunded and compared again. A failed row gives up its restaurant, and the next one
 * opens another.
 */
#include "orderkinds.h"

#include <QJsonDocument>
#include <QSqlDatabase>
#include <QSqlError>
#include <QSqlQuery>
#include <QTest>

#include <csignal>
#include <memory>

struct Ledger;

/// Every kind of order with every kind of registrar, in the installed program. Whatever the guest orders and however it
/// is paid: what is charged is what is stored, placed and registered, the guest learns the number from the screen and
/// from paper, the order can be refunded, and the kiosk is ready for the next one.
class OrdersTest : public QObject
{
    Q_OBJECT

private slots:
    void serves_data();
    void serves();
    void cleanup();
    void cleanupTestCase() { closeRestaurant(); }

private:
    void openRestaurant(const RegistrarKind &registrar, Mode mode);
    void closeRestaurant();
    void refund(const Ledger &former, const QStringList &receipts);

    /// Serves the orders of its registrar and mode one after the other, until one of them fails.
    std::unique_ptr<Restaurant> m_restaurant;
    // Together with m_mode it tells what the running restaurant was opened for; serves() opens
    // another when either differs from the row's.
    QString m_registrar;
    Mode m_mode = PaysHere;
};

/// What bank, registrar and printer have done.
struct Ledger {
    explicit Ledger(const Restaurant &r)
        : charges(r.terminal.payments())
        , refunds(r.terminal.refunds())
        , receipts(r.fiscal.receipts())
        , slips(r.fiscal.paper().count(TerminalPeer::slip().last()))
    {
    }

    /// Without what had been done by then.
    Ledger since(const Ledger &former) const;

    QStringList charges;
    QStringList refunds;
    QStringList receipts;
    // Counted on the registrar's paper by the last item of the terminal's slip.
    int slips;
};

Ledger Ledger::since(const Ledger &former) const
{
    Ledger rest = *this;
    for (const auto list : {&Ledger::charges, &Ledger::refunds, &Ledger::receipts}) {
        // Takes out one equal entry for each former one. Two sales of the same sum are equal
        // entries, so 8900, 8900 less a former 8900 still leaves the new 8900.
        for (const QString &entry : former.*list)
            (rest.*list).removeOne(entry);
    }
    rest.slips -= former.slips;
    return rest;
}

/// The order as the kiosk keeps it.
struct StoredOrder {
    StoredOrder(const KioskProcess &kiosk, const QString &session);

    // In hundredths, and entries of the same name add up. The database holds decimals, so 89.00
    // becomes 8900; rounding is needed because 0.29 * 100 is slightly below 29 as a double and
    // would be cut to 28.
    Payments payments;
    bool isSent = false; ///< to the back office
    bool isSettled = false; ///< no receipt is owed
};

// When no row has this session, the payments stay empty and both flags false.
StoredOrder::StoredOrder(const KioskProcess &kiosk, const QString &session)
{
    const QString connection = QStringLiteral("orders");
    {
        // The inner block destroys query and database before removeDatabase() is called, as Qt
        // requires; otherwise the connection would still be in use.
        QSqlDatabase database = QSqlDatabase::addDatabase("QSQLITE", connection);
        // The kiosk is still running on this file. Read-only also makes open() fail when the file
        // is missing, where SQLite would otherwise create an empty one.
        database.setConnectOptions("QSQLITE_OPEN_READONLY");
        database.setDatabaseName(kiosk.pathOf("/etc/zet-iiko/orders.sqlite"));
        if (!database.open())
            qFatal("The kept orders cannot be read: %s", qUtf8Printable(database.lastError().text()));
        QSqlQuery query(database);
        query.prepare("SELECT sendStatus, fiscalizeStatus, paymentInfo FROM orders WHERE userSession=?");
        query.addBindValue(session);
        if (query.exec() && query.next()) {
            isSent = query.value(0).toBool();
            isSettled = query.value(1).toBool();
            // The back office has a name of its own for the card.
            for (const QJsonValue &payment : QJsonDocument::fromJson(query.value(2).toByteArray()).array())
                payments[payment["key"] == "CARD" ? "Card" : payment["key"].toString()]
                    += qRound64(payment["amount"].toDouble() * 100);
        }
    }
    QSqlDatabase::removeDatabase(connection);
}

// Answers, template and menu are all in place before the kiosk starts in the last step, so it
// finds them from its first moment on.
void OrdersTest::openRestaurant(const RegistrarKind &registrar, Mode mode)
{
    closeRestaurant();
    m_registrar = registrar.name;
    m_mode = mode;
    m_restaurant = std::make_unique<Restaurant>(registrar.terminal, registrar.name, settingsFor(mode));

    MethodAnswers &answers = m_restaurant->backOffice.answers;
    answers.loyaltyProvider = QStringLiteral("IikoCard");
    answers.isPreorder = mode == PaysAtCashDesk;
    answers.orders.setNumber(7301); // no sum or date on the paper reads like it
    // Names the template that is written into the kiosk's folder below. Of its three placeholders,
    // only bank gets its value from these arguments.
    answers.paymentReceipt = {{"template", "code.rtdf"}, {"arguments", QJsonObject{{"bank", "First Bank"}}}};
    m_restaurant->kiosk.write("/opt/zet-iiko/templates/code.rtdf", "{{bank}} {{paymentAmount}} {{orderNum}}");
    m_restaurant->kiosk.write("/menu.json", menuForOrders());
    QVERIFY(answers.menu.load(m_restaurant->kiosk.pathOf("/menu.json")));
    m_restaurant->kiosk.start();
}

// Does nothing when no restaurant is open. The move empties m_restaurant first, so even when the
// comparison fails and returns early, the old restaurant is destroyed and not used again.
void OrdersTest::closeRestaurant()
{
    if (const std::unique_ptr<Restaurant> closed = std::move(m_restaurant))
        QCOMPARE(closed->kiosk.stop(SIGTERM), 0);
}

void OrdersTest::cleanup()
{
    // A failed row may leave the kiosk on any page. Dropping it here, while the test still counts
    // as failed, also makes ~Restaurant() print the kiosk's log.
    if (QTest::currentTestFailed())
        m_restaurant.reset();
}

/// With ZET_SHARE=2/3 this run takes the second of every three.
static bool isOwnShare(int index)
{
    // When the variable is unset, index % 1 == 0 takes every index. With 2/3, index % 3 == 1 takes
    // 1, 4, 7 and so on.
    const QStringList share = qEnvironmentVariable("ZET_SHARE", "1/1").split('/');
    return index % share.last().toInt() == share.first().toInt() - 1;
}

// Orders are the inner loop and those of one mode are neighbours, so a restaurant is opened once
// per registrar and mode unless a row fails. Shares are cut by registrar for the same reason.
void OrdersTest::serves_data()
{
    QTest::addColumn<int>("registrarIndex");
    QTest::addColumn<int>("orderIndex");

    for (int registrar = 0; registrar < registrarKinds().size(); ++registrar) {
        if (!isOwnShare(registrar))
            continue;
        const RegistrarKind &kind = registrarKinds()[registrar];
        for (int order = 0; order < orderKinds().size(); ++order) {
            // All needed bits must be there: abilities 5 satisfy needs 4 or 0, but not 6, as 5 & 6
            // is 4.
            if (const int needs = orderKinds()[order].needs; (kind.abilities & needs) == needs)
                QTest::addRow("%s, %s", kind.name, orderKinds()[order].name) << registrar << order;
        }
    }
}

void OrdersTest::serves()
{
    QFETCH(int, registrarIndex);
    QFETCH(int, orderIndex);
    const RegistrarKind &registrar = registrarKinds()[registrarIndex];
    const Order &order = orderKinds()[orderIndex];
    if (!m_restaurant || m_registrar != registrar.name || m_mode != order.mode)
        openRestaurant(registrar, order.mode);
    Restaurant &r = *m_restaurant;
    const Ledger former(r);

    // Stops at the first step that fails. The kiosk must be idle again at the end, because the
    // next row may use the same one.
    QVERIFY2(r.receivesGuest() && order.shops(r) && r.guest.tap("menuPage/nextButton")
                 && r.guest.tap("promoProductDrawer/No, thanks") && order.changesCart(r)
                 && r.guest.tap("cartPage/nextButton") && order.pays(r) && order.leaves(r),
             qUtf8Printable(r.guest.failure()));

    const OrderBook &book = r.backOffice.answers.orders;
    QCOMPARE(book.payments(r.order()), order.payments);
    QCOMPARE(book.rest(r.order()) == 0, order.isPaidHere());
    const StoredOrder stored(r.kiosk, r.order());
    QCOMPARE(stored.payments, order.payments);
    // An order that is not paid here must be stored as neither sent nor settled.
    QVERIFY(stored.isSent == order.isPaidHere() && stored.isSettled == order.isPaidHere());

    const Ledger sale = Ledger(r).since(former);
    const qint64 charged = order.payments.value("Card");
    // Without a card payment the expected list is empty, not a charge of 0.
    QCOMPARE(sale.charges, charged > 0 ? QStringList(QString::number(charged)) : QStringList());
    // The expected list holds sale and refund; only the sale has happened by now.
    QCOMPARE(sale.receipts, order.receipts(registrar.abilities).mid(0, 1));
    if (registrar.abilities & PrintsText) {
        const QString paper = r.fiscal.paper();
        QVERIFY2(paper.contains(book.number(r.order())) || !order.hasNumberOnPaper(registrar.abilities),
                 qUtf8Printable(paper));
        QCOMPARE(sale.slips, sale.charges.size());
    }
    // Incidents are not cleared between rows. A row that finds one fails, and cleanup() drops them
    // with the restaurant.
    QCOMPARE(r.incidents(), QStringList());

    QVERIFY2(order.isFollowedBy(r), qUtf8Printable(r.guest.failure()));
    if (order.isPaidHere())
        refund(former, order.receipts(registrar.abilities));
}

// The ledger passed in dates from before the sale, so the visits cover sale and refund together.
// Each charge must have its one refund, in the same order; an order without charges must have
// none.
void OrdersTest::refund(const Ledger &former, const QStringList &receipts)
{
    Restaurant &r = *m_restaurant;
    QVERIFY2(r.beginsRefund() && r.endsRefund(), qUtf8Printable(r.guest.failure()));

    const Ledger visits = Ledger(r).since(former);
    QStringList refunds;
    for (const QString &charge : visits.charges)
        refunds << r.terminal.refundOf(charge);
    QCOMPARE(visits.refunds, refunds);
    QCOMPARE(visits.receipts, receipts);
    const QJsonObject confirmation{{"userSession", r.order()}, {"refundStatus", true}, {"message", "All ok"}};
    QCOMPARE(r.heard["PaymentReturned"].last(), confirmation);
    QCOMPARE(r.incidents(), QStringList());
}

QTEST_MAIN(OrdersTest)
#include "orderstest.moc"
