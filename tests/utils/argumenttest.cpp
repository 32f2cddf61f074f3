/*
 * Runs argument lists against settings maps and checks three things: which settings are accepted
 * and with what message, how loosely written switches become true or false, and how an argument
 * describes itself as text. Every test is a pair: the _data slot fills a table, and Qt Test calls
 * the slot of the same name once per row. The tables hold both the input and the expected outcome,
 * so a new case normally needs just a new row.
 */
#include "argument.h"

#include <QTest>

class ArgumentTest : public QObject
{
    Q_OBJECT

private slots:
    void checksSettings_data();
    void checksSettings();
    void readsSwitches_data();
    void readsSwitches();
    void describesItself_data();
    void describesItself();
};

// Lets an Argument travel through QVariant, which the "argument" column of describesItself_data()
// needs.
Q_DECLARE_METATYPE(Argument)

void ArgumentTest::checksSettings_data()
{
    QTest::addColumn<QVariantMap>("settings");
    QTest::addColumn<QByteArray>("message"); // empty: the settings are good

    const QVariantMap good{{"port", "COM1"}};
    // Copies the good map first, so a row differs from it in a single key and the port stays valid
    // unless the row replaces it.
    const auto with = [&](const QString &key, const QVariant &value) {
        QVariantMap settings = good;
        settings.insert(key, value);
        return settings;
    };
    // From "port" on, this is the form that describesItself() expects of repr(), so a new wording
    // there touches these rows too.
    const QByteArray missing = "Missing mandatory argument: port (type: QString, mandatory, [no default value]): Port";

    QTest::newRow("only what is mandatory") << good << QByteArray();
    QTest::newRow("unknown key") << with("colour", QVariantMap()) << QByteArray();
    QTest::newRow("nothing") << QVariantMap() << missing;
    // Two faults at once: port is missing and 1 is not a map. The port comes first in the list of
    // arguments, so its message is the one expected.
    QTest::newRow("first failure only") << QVariantMap{{"fiscal", 1}} << missing;
    // The type decides, not the content: a text can be converted to int in principle, so "fast"
    // passes here.
    QTest::newRow("any text for a number") << with("baudrate", "fast") << QByteArray();
    QTest::newRow("map for a number") << with("baudrate", QVariantMap())
                                      << QByteArray("Cannot convert argument baudrate value to type int");
    // Qt turns a list holding exactly one text into that text; the two entries of the next row
    // have no such conversion.
    QTest::newRow("list of one for a text") << with("port", QStringList("COM1")) << QByteArray();
    QTest::newRow("list for a text") << with("port", QStringList{"COM1", "COM2"})
                                     << QByteArray("Cannot convert argument port value to type QString");
    QTest::newRow("map") << with("fiscal", QVariantMap{{"type", "KSA"}}) << QByteArray();
    QTest::newRow("text for a map") << with("fiscal", "KSA")
                                    << QByteArray("Cannot convert argument fiscal value to type QVariantMap");
}

void ArgumentTest::checksSettings()
{
    QFETCH(QVariantMap, settings);
    QFETCH(QByteArray, message);

    const QList<Argument> list{{"port", QMetaType::QString, "Port", true, {}},
                               {"baudrate", QMetaType::Int, "Baudrate", false, 57600},
                               {"fiscal", QMetaType::QVariantMap, "Fiscal part", false, {}}};
    // Qt Test fails the row if the announced message never comes, so this checks the wording as
    // well as keeping the log quiet.
    if (!message.isEmpty())
        QTest::ignoreMessage(QtCriticalMsg, message);
    QCOMPARE(Argument::validateArgs(settings, list), message.isEmpty());
    QVERIFY(Argument::validateArgs(settings, {}));
}

void ArgumentTest::readsSwitches_data()
{
    QTest::addColumn<QVariant>("value"); // invalid: not there
    QTest::addColumn<bool>("byDefault");
    QTest::addColumn<bool>("on");

    // In the first five rows the default is the opposite of the expected result, so falling back
    // to the default would be noticed.
    QTest::newRow("no") << QVariant("no") << true << false;
    QTest::newRow("Off") << QVariant("Off") << true << false;
    QTest::newRow("empty") << QVariant("") << true << false;
    QTest::newRow("YES") << QVariant("YES") << false << true;
    QTest::newRow("no text") << QVariant(true) << false << true;
    QTest::newRow("missing") << QVariant() << true << true;
    // A word that is neither on nor off leaves the default in force, whichever it is, and
    // readsSwitches() expects a critical message for it.
    QTest::newRow("wrong, off by default") << QVariant("flase") << false << false;
    QTest::newRow("wrong, on by default") << QVariant("flase") << true << true;
}

void ArgumentTest::readsSwitches()
{
    QFETCH(QVariant, value);
    QFETCH(bool, byDefault);
    QFETCH(bool, on);

    // The name holds "no" as well, to show that a text argument keeps its text and is not read as
    // a switch.
    QVariantMap settings{{"name", "no"}};
    if (value.isValid())
        settings.insert("cut", value);
    if (value.toString() == "flase")
        QTest::ignoreMessage(QtCriticalMsg, "Bad value for setting cut: flase");
    const QVariantMap values = Argument::values(
        settings, {{"cut", QMetaType::Bool, "Cut", false, byDefault}, {"name", QMetaType::QString, "Name", true, {}}});
    QCOMPARE(values["cut"].toBool(), on);
    QCOMPARE(values["name"].toString(), QString("no"));
}

void ArgumentTest::describesItself_data()
{
    QTest::addColumn<Argument>("argument");

    // The row names are the expected texts themselves, so renaming a row changes what it checks.
    QTest::newRow("baudrate (type: int, optional, default value: 57600): Device baudrate")
        << Argument{"baudrate", QMetaType::Int, "Device baudrate", false, 57600};
    // Place markers in a description must come out unchanged; filling the text with chained arg()
    // calls would replace them.
    QTest::newRow("port (type: QString, mandatory, [no default value]): 100%1 %2")
        << Argument{"port", QMetaType::QString, "100%1 %2", true, {}};
    QTest::newRow("log (type: bool, optional, default value: false): Log")
        << Argument{"log", QMetaType::Bool, "Log", false, "false"};
    // Needs more than 32 bits: the largest int is 2147483647.
    QTest::newRow("id (type: qlonglong, optional, default value: 5000000000): Id")
        << Argument{"id", QMetaType::LongLong, "Id", false, 5000000000LL};
    QTest::newRow("fiscal (type: QVariantMap, optional, [unprintable default value]): Fiscal part")
        << Argument{"fiscal", QMetaType::QVariantMap, "Fiscal part", false, QVariantMap{{"type", "KSA"}}};
}

void ArgumentTest::describesItself()
{
    QFETCH(Argument, argument);
    QCOMPARE(argument.repr(), QString(QTest::currentDataTag()));
}

QTEST_GUILESS_MAIN(ArgumentTest)
#include "argumenttest.moc"
