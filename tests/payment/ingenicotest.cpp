#include "ingenico/ingenico.h"
#include "programpeers.h"

#include <QDir>
#include <QTest>

class IngenicoTest : public QObject
{
    Q_OBJECT

private slots:
    void runsCommands();
    void signalsOutcome_data();
    void signalsOutcome();
};

static void install(const ScriptedProgram &utility)
{
    Ingenico::folderPattern = "%1/" + QDir(QCoreApplication::applicationDirPath()).relativeFilePath(utility.folder());
}

void IngenicoTest::runsCommands()
{
    // German writes 19,99 with a comma, yet the utility must receive 19.99.
    QLocale::setDefault(QLocale(QLocale::German));
    ScriptedProgram utility("sb_pilot");
    utility.setScript("true");
    install(utility);

    Ingenico terminal;
    terminal.pay(19.99F);
    terminal.returnPayment("42", 1500);
    QCOMPARE(terminal.connectionCheck(), 0);
    QCOMPARE(terminal.reconciliationOfResults(), 0);
    QCOMPARE(terminal.systemMenu(), 0);
    // Amounts carry two decimals, so 1500 arrives as 1500.00. The id "42" is not passed on, and
    // the connection check shares command 7 with the reconciliation.
    QCOMPARE(utility.runs(), QByteArrayList({"1|19.99", "3|1500.00", "7", "7", "11"}));
}

void IngenicoTest::signalsOutcome_data()
{
    QTest::addColumn<QString>("name");
    QTest::addColumn<QString>("script");
    QTest::addColumn<bool>("succeeds");

    QTest::newRow("approves") << "sb_pilot"
                              << "exit 0" << true;
    QTest::newRow("declines") << "sb_pilot"
                              << "exit 1" << false;
    // The shell kills itself, which leaves no regular exit code to read.
    QTest::newRow("crashes") << "sb_pilot"
                             << "kill -KILL $$" << false;
    QTest::newRow("is missing") << "other"
                                << "exit 0" << false;
}

void IngenicoTest::signalsOutcome()
{
    QFETCH(QString, name);
    QFETCH(QString, script);
    QFETCH(bool, succeeds);

    ScriptedProgram utility(name);
    utility.setScript(script.toUtf8());
    install(utility);

    Ingenico terminal;
    QStringList outcomes;
    connect(&terminal, &Ingenico::paymantSuccess, this, [&] { outcomes << "paid"; });
    connect(&terminal, &Ingenico::paymantNoSuccess, this, [&] { outcomes << "not paid"; });
    connect(&terminal, &Ingenico::paymantReturnSuccess, this, [&](const QString &id) { outcomes << "refunded " + id; });
    connect(&terminal, &Ingenico::paymantReturnNoSuccess, this, [&] { outcomes << "not refunded"; });
    terminal.pay(12.5);
    terminal.returnPayment("42", 3);
    // No event loop runs in between, so both signals must come before the calls return.
    QCOMPARE(outcomes, succeeds ? QStringList({"paid", "refunded 42"}) : QStringList({"not paid", "not refunded"}));
}

QTEST_GUILESS_MAIN(IngenicoTest)
#include "ingenicotest.moc"
