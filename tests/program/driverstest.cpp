#include "programpeers.h"
#include "restaurant.h"

#include <QTest>

#include <csignal>

/// The installed program with each of its real drivers, set up by the text of settings.ini alone and with its own
/// timers. What counts is what the devices and the back office have seen.
class DriversTest : public QObject
{
    Q_OBJECT

private slots:
    void sellsAndRefunds_data();
    void sellsAndRefunds();
};

namespace
{

const QString doughnutCode = QStringLiteral("4600000000055"); // 89

bool sellsDoughnut(Restaurant &r)
{
    return r.receivesGuest() && r.guest.scan(doughnutCode) && r.guest.tap("menuPage/nextButton")
        && r.guest.tap("promoProductDrawer/No, thanks") && r.guest.tap("cartPage/nextButton") && r.handsOutNumber();
}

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
    QTest::addColumn<QStringList>("refunds"); // as the terminal hears of them
    QTest::addColumn<int>("traits");

    const QStringList bySum{"8900"};
    const QStringList byReference{"8900 " + TerminalPeer::rrn()};
    const QStringList impossible;
    // Each fiscal kind stands at least once beside a terminal that can refund.
    const std::tuple<const char *, const char *, QStringList, int> rows[] = {
        {"Sberbank", "Atol", bySum, PrintsSlip | IsSlow},
        {"DualConnector", "Pirit", bySum, PrintsSlip},
        {"SkyTech", "Shtrikh", byReference, PrintsSlip},
        {"UCS", "RRElectro", byReference, PrintsSlip},
        {"Dummy", "Dummy", bySum, 0},
        {"Halyk", "RAFP", byReference, 0},
        {"Mashreq", "KSA+System", bySum, 0},
        {"Halyk", "RAF+System", byReference, PrintsSlip},
        {"Sabb", "Atol+Dummy", byReference, 0},
        {"UCS", "Dummy+Atol", byReference, PrintsSlip},
        {"QNB", "Atol+System", impossible, PrintsSlip},
        {"Arcus", "Pirit", impossible, PrintsSlip},
    };
    for (int row = 0; const auto &[terminal, fiscal, refunds, traits] : rows) {
        if (isOwnShare(row++))
            QTest::addRow("%s,%s", terminal, fiscal) << terminal << fiscal << refunds << traits;
    }
}

void DriversTest::sellsAndRefunds()
{
    QFETCH(QString, terminal);
    QFETCH(QString, fiscal);
    QFETCH(QStringList, refunds);
    QFETCH(int, traits);
    Restaurant r(terminal, fiscal, "[PostMenu]\npaymentSelectForOneType=false\nreceiptShowMinimumTimeout=10m\n");
    if (traits & IsSlow)
        slowDownDevices(r);
    r.kiosk.start();

    QVERIFY2(sellsDoughnut(r), qUtf8Printable(r.guest.failure()));
    QCOMPARE(r.backOffice.answers.orders.payments(r.order()), Payments({{"Card", 8900}}));
    QCOMPARE(r.incidents(), QStringList());
    QVERIFY(!(traits & IsSlow) || r.heard["Authorize"].size() == 1);

    QVERIFY2(r.beginsRefund() && (refunds.isEmpty() ? r.givesUpRefund() : r.endsRefund()),
             qUtf8Printable(r.guest.failure()));
    QCOMPARE(r.kiosk.stop(SIGTERM), 0);

    QCOMPARE(r.terminal.payments(), QStringList{"8900"});
    QCOMPARE(r.terminal.refunds(), refunds);
    if (refunds.isEmpty()) {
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
