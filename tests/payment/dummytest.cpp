/*
 * Checks the Dummy terminal, which produces its results itself, so the tests build it straight
 * from a settings map and need no peer. With instantMode off the result comes after a delay, which
 * gives the tests time to call it again while it is busy. Unusable settings must still leave a
 * terminal that can take payments.
 */
#include "dummy/dummy.h"
#include "terminalcontract.h"

#include <QRegularExpression>
#include <QSignalSpy>

class DummyTest : public QObject
{
    Q_OBJECT

private slots:
    void keepsTheContract_data();
    void keepsTheContract();
    void refusesWhileBusy();
    void startsNextInsideHandler();
    void survivesBadSettings_data();
    void survivesBadSettings();
    void logsNoPassword();
};

void DummyTest::keepsTheContract_data()
{
    QTest::addColumn<QVariantMap>("args");

    QTest::newRow("at once") << QVariantMap{};
    // Both values are text here, so "false" has to be read as a boolean. The delayed run must give
    // the same outcomes in the same order.
    QTest::newRow("delayed") << QVariantMap{{"instantMode", "false"}, {"delay", "5"}};
}

void DummyTest::keepsTheContract()
{
    QFETCH(QVariantMap, args);

    Dummy terminal(args, nullptr);
    TerminalContract contract(terminal);
    contract.runsEveryOperation();
    QCOMPARE(contract.outcomes(),
             QByteArrayList({"initializeOK", "connectionOK", "paymentSuccess", "paymentReturnSuccess",
                             "paymentCancelLastSuccess", "reconciliationSuccess", "selfMaintenanceSuccess"}));
}

void DummyTest::refusesWhileBusy()
{
    Dummy terminal({{"instantMode", "false"}, {"delay", "50"}}, nullptr);
    QTest::ignoreMessage(QtCriticalMsg, "Dummy::makeReconciliation: Processor busy");
    TerminalContract(terminal).refusesWhileBusy();
}

void DummyTest::startsNextInsideHandler()
{
    Dummy terminal({{"instantMode", "false"}, {"delay", "1"}}, nullptr);
    QSignalSpy paid(&terminal, &VeskPayment::paymentSuccess);
    // The handler runs while the terminal is still emitting. It must have left its busy state
    // before the signal, or this payment would be refused.
    connect(&terminal, &VeskPayment::reconciliationSuccess, this,
            [&] { QVERIFY(terminal.makePayment(dec::decimal<2>(1))); });
    QVERIFY(terminal.makeReconciliation());
    QTRY_COMPARE(paid.count(), 1);
    QCOMPARE(paid.first().first().toMap(), QVariantMap({{"RRN", ""}}));
}

void DummyTest::survivesBadSettings_data()
{
    QTest::addColumn<QVariantMap>("args");
    QTest::addColumn<QByteArray>("message");

    // A list can't be turned into a number. The constructor logs this and carries on.
    QTest::newRow("wrong type") << QVariantMap{{"delay", QVariantList{1, 2}}}
                                << QByteArray("Dummy::Dummy: Error creating processor");
    QTest::newRow("negative delay") << QVariantMap{{"delay", -5}, {"instantMode", false}} << QByteArray();
    // Neither this delay nor the negative one is reported; an empty message means that none is
    // awaited. The payment must still complete.
    QTest::newRow("delay without number") << QVariantMap{{"delay", "abc"}, {"instantMode", false}} << QByteArray();
}

void DummyTest::survivesBadSettings()
{
    QFETCH(QVariantMap, args);
    QFETCH(QByteArray, message);

    if (!message.isEmpty())
        QTest::ignoreMessage(QtCriticalMsg, message);
    Dummy terminal(args, nullptr);
    QSignalSpy paid(&terminal, &VeskPayment::paymentSuccess);
    QVERIFY(terminal.isValid());
    QVERIFY(terminal.makePayment(dec::decimal<2>(1)));
    QTRY_COMPARE(paid.count(), 1);
}

void DummyTest::logsNoPassword()
{
    // The lookahead rejects a line with s3cret anywhere after the prefix. Such a line would not
    // match, the awaited message would count as missing, and the test would fail.
    QTest::ignoreMessage(QtInfoMsg, QRegularExpression("^Dummy::initialize: Got args: (?!.*s3cret)"));
    const Dummy terminal({{"password", "s3cret"}}, nullptr);
}

QTEST_GUILESS_MAIN(DummyTest)
#include "dummytest.moc"
