#include "backofficeserver.h"
#include "commands.h"
#include "fiscalbench.h"
#include "kioskprocess.h"
#include "programpeers.h"
#include "terminalbench.h"

#include <QJsonArray>
#include <QRegularExpression>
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

struct Restaurant {
    Restaurant(const QString &terminalKind, const QString &fiscalKind)
        : terminal(terminalKind, kiosk)
        , fiscal(fiscalKind, kiosk)
    {
        backOffice.listen(QHostAddress::LocalHost);
        QObject::connect(&backOffice, &BackOfficeServer::received, &backOffice, [this](const QJsonObject &message) {
            // The link repeats a request under its id when the answer is not there yet.
            if (!message.contains("id") || !ids.contains(message["id"]))
                heard[message["method"].toString()].append(message["params"].toObject());
            ids.append(message["id"]);
        });
        kiosk.addDemoFiles();
        kiosk.setEnvironment("LD_LIBRARY_PATH", VENDOR_LIBRARIES);
        kiosk.writeSettings(backOffice.url(),
                            "[PostMenu]\npaymentSelectForOneType=false\nreceiptShowMinimumTimeout=10m\n"
                                + KioskProcess::group("Terminal", terminal.settings())
                                + KioskProcess::group("FP", fiscal.settings()));
    }

    ~Restaurant()
    {
        if (QTest::currentTestFailed())
            qInfo("%s",
                  qUtf8Printable(
                      kiosk.log().split('\n').filter(QRegularExpression("ERROR|WARNING|ACTIVE|[Ss]cann")).join('\n')));
    }

    bool reaches(const QString &state)
    {
        return guest.waits(state, [&] {
            const KioskProcess::Status status = kiosk.status();
            return status.code == 200 && status.body["Current state"].toString().split(", ").contains(state);
        });
    }

    /// Such a page goes by itself after a while, so the log says whether it came and the tap may miss it.
    bool closeOutcome(const QString &state, const QString &page)
    {
        if (!guest.waits(state, [&] { return kiosk.log().contains(QRegularExpression("ACTIVE: .*" + state)); }))
            return false;
        guest.tap(page + "/Ok");
        return true;
    }

    bool sellsDoughnut()
    {
        return reaches("IDLE") && guest.tap("Here") && guest.sees("menuPage")
            && guest.waits("the guest's session", [&] { return heard.contains("SubmitBasket"); })
            && guest.scan(doughnutCode) && guest.tap("menuPage/nextButton")
            && guest.tap("promoProductDrawer/No, thanks") && guest.tap("cartPage/nextButton") && reaches("BAKED")
            && guest.sees("orderNumberPage/1") && guest.tap("orderNumberPage") && reaches("IDLE");
    }

    bool beginsRefund()
    {
        return Commands(backOffice).run("ReturnPayment 4321") && guest.type("refundPage", "4321")
            && guest.tap("refundPage/Next");
    }

    bool endsRefund() { return closeOutcome("REFUND_FIN", "completeRefundPage") && reaches("IDLE"); }

    /// The kiosk asks for the code of a failed refund again, until the staff go back.
    bool givesUpRefund()
    {
        return closeOutcome("TERMINAL_ERROR", "incompleteRefundPage") && reaches("INPUT")
            && guest.tap("refundPage/Back") && closeOutcome("REFUND_FIN", "incompleteRefundPage") && reaches("IDLE");
    }

    /// The bank's program holds the kiosk for longer than the link waits to ping, and a slip longer than for a pong.
    void slowDownDevices()
    {
        terminal.peer<SberbankPeer>().setScript(
            R"(if [ $1 = 1 ]; then sleep 11; fi; cp "$here/slip" "$here/p"; echo command $1 return 0)");
        kiosk.setEnvironment("REGISTRAR_DELAYS", "end_nonfiscal_document=4500");
    }

    QString order() const { return backOffice.answers.orders.lastPlaced(); }
    QStringList incidents() const
    {
        QStringList messages;
        for (const QJsonObject &message : heard["AddMessage"])
            messages << message["message"].toString();
        return messages;
    }

    QHash<QString, QList<QJsonObject>> heard; ///< the parameters of the kiosk's calls, by method
    QJsonArray ids;
    BackOfficeServer backOffice;
    KioskProcess kiosk;
    TerminalBench terminal;
    FiscalBench fiscal;
    RemoteGuest &guest = kiosk.admitGuest();
};

/// With ZET_SHARE=2/3 this run takes the second of every three rows.
bool isOwnShare(int row)
{
    const QStringList share = qEnvironmentVariable("ZET_SHARE", "1/1").split('/');
    return row % share.last().toInt() == share.first().toInt() - 1;
}

enum Trait { PrintsSlip = 1, IsSlow = 2 };
using Payments = QMap<QString, qint64>;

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
    Restaurant r(terminal, fiscal);
    if (traits & IsSlow)
        r.slowDownDevices();
    r.kiosk.start();

    QVERIFY2(r.sellsDoughnut(), qUtf8Printable(r.guest.failure()));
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
