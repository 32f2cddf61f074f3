#include "programpeers.h"
#include "restaurant.h"

#include <QTest>

#include <csignal>

/// The installed program with the real drivers of those terminals that no registrar has beside it in `orderstest`, set
/// up by the text of settings.ini alone and with its own timers. What counts is what the devices and the back office
/// have seen.
class DriversTest : public QObject
{
    Q_OBJECT

private slots:
    void sellsAndRefunds_data();
    void sellsAndRefunds();
};

namespace
{

/// The bank's program holds the kiosk for longer than the link waits to ping, and a slip longer than for a pong.
void slowDownDevices(Restaurant &r)
{
    r.terminal.peer<SberbankPeer>().setScript(
        R"(if [ $1 = 1 ]; then sleep 11; fi; cp "$here/slip" "$here/p"; echo command $1 return 0)");
    r.kiosk.setEnvironment("REGISTRAR_DELAYS", "end_nonfiscal_document=4500");
}

enum Trait { PrintsSlip = 1, IsSlow = 2 };

} // namespace

void DriversTest::sellsAndRefunds_data()
{
    QTest::addColumn<QString>("terminal");
    QTest::addColumn<QString>("fiscal");
    QTest::addColumn<bool>("canRefund");
    QTest::addColumn<int>("traits");

    const std::tuple<const char *, const char *, bool, int> rows[] = {
        {"Sberbank", "Atol", true, PrintsSlip | IsSlow},
        {"Sabb", "Atol+Dummy", true, 0},
        {"QNB", "Atol+System", false, PrintsSlip},
        {"Arcus", "Pirit", false, PrintsSlip},
    };
    for (const auto &[terminal, fiscal, canRefund, traits] : rows)
        QTest::newRow(terminal) << terminal << fiscal << canRefund << traits;
}

void DriversTest::sellsAndRefunds()
{
    QFETCH(QString, terminal);
    QFETCH(QString, fiscal);
    QFETCH(bool, canRefund);
    QFETCH(int, traits);
    Restaurant r(terminal, fiscal, "[PostMenu]\npaymentSelectForOneType=false\nreceiptShowMinimumTimeout=10m\n");
    if (traits & IsSlow)
        slowDownDevices(r);
    r.kiosk.start();

    QVERIFY2(r.sellsDoughnut(), qUtf8Printable(r.guest.failure()));
    QCOMPARE(r.backOffice.answers.orders.payments(r.order()), Payments({{"Card", 8900}}));
    QCOMPARE(r.incidents(), QStringList());
    QVERIFY(!(traits & IsSlow) || r.heard["Authorize"].size() == 1);

    QVERIFY2(r.beginsRefund() && (canRefund ? r.endsRefund() : r.givesUpRefund()), qUtf8Printable(r.guest.failure()));
    QCOMPARE(r.kiosk.stop(SIGTERM), 0);

    QCOMPARE(r.terminal.payments(), QStringList{"8900"});
    QCOMPARE(r.terminal.refunds(), canRefund ? QStringList(r.terminal.refundOf("8900")) : QStringList());
    if (!canRefund) {
        QCOMPARE(r.fiscal.receipts(), QStringList{"sale 89.00"});
        QVERIFY(!r.heard.contains("PaymentReturned"));
    } else {
        QCOMPARE(r.fiscal.receipts(), QStringList({"sale 89.00", "return 89.00"}));
        const QJsonObject confirmation{{"userSession", r.order()}, {"refundStatus", true}, {"message", "All ok"}};
        QCOMPARE(r.heard["PaymentReturned"], QList<QJsonObject>{confirmation});
        QCOMPARE(r.incidents(), QStringList());
    }
    if (traits & PrintsSlip)
        QVERIFY2(r.fiscal.paper().contains(TerminalPeer::slip().last()), qUtf8Printable(r.fiscal.paper()));
}

QTEST_MAIN(DriversTest)
#include "driverstest.moc"
