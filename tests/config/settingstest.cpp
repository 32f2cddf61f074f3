/*
 * Feeds Settings with ini files and checks the values, the last error and what is left in the file
 * afterwards. load() writes the text to settings.ini in m_dir, which init() replaces for each test
 * function and data row, then names the file to Settings and loads it. Loading also writes: a file
 * that is not there yet is filled with defaults. A wrong value costs only its own setting, so
 * lastError can be set while isValid stays true; a file that cannot be read makes the object
 * invalid.
 */
#include "settings.h"
#include "pagetable.h"
#include "vesksettings.h"

#include <QFile>
#include <QQmlComponent>
#include <QQmlContext>
#include <QQmlEngine>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>

class SettingsTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void fillsInTheFileAtTheFirstRun();
    void readsEveryKindOfValue();
    void keepsDefaultOfWrongValue_data();
    void keepsDefaultOfWrongValue();
    void findsKeysInOtherGroups();
    void handsOnTheDeviceGroups();
    void isNotValidWithoutReadableFile();
    void keepsTheTerminalId();
    void readsTerminalId_data();
    void readsTerminalId();
    void namesItsEnumerationsInQml();
    void namesTheLineOfAnOpenQuote();

private:
    void load(Settings &settings, const QByteArray &text);
    QString path() const { return m_dir->filePath("settings.ini"); }
    QByteArray fileData() const;

    // Replacing the pointer deletes the former QTemporaryDir, and its destructor removes the
    // folder with the files in it.
    std::unique_ptr<QTemporaryDir> m_dir;
};

void SettingsTest::init()
{
    m_dir = std::make_unique<QTemporaryDir>();
}

// Closes the file before loading, as buffered text might not be on disk yet. A QVERIFY that fails
// here returns from load() only; the calling test goes on.
void SettingsTest::load(Settings &settings, const QByteArray &text)
{
    QFile file(path());
    QVERIFY(file.open(QIODevice::WriteOnly));
    file.write(text);
    file.close();
    settings.setFilename(path());
    settings.loadSettings();
}

QByteArray SettingsTest::fileData() const
{
    QFile file(path());
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

// Starts at propertyOffset, which leaves out QObject's objectName, and so takes in a property
// added to Settings later without a change here.
static QVariantMap properties(const Settings &settings)
{
    QVariantMap result;
    const QMetaObject *type = settings.metaObject();
    for (int i = type->propertyOffset(); i < type->propertyCount(); ++i)
        result.insert(type->property(i).name(), type->property(i).read(&settings));
    return result;
}

void SettingsTest::fillsInTheFileAtTheFirstRun()
{
    Settings settings;
    const QVariantMap defaults = properties(settings);
    settings.setFilename(path());
    settings.loadSettings();
    QVERIFY(settings.isValid());
    QCOMPARE(settings.lastError(), "");
    QCOMPARE(properties(settings), defaults);

    // The page that the staff read has every key in its group, with this default.
    VeskSettings written(path());
    // These hold whole groups as maps and have no row of their own in the tables read below.
    QStringList documented{"fiscalSchedule", "fpArgs", "fpArgs2", "terminalArgs"};
    for (const char *group :
         {"General", "Idle", "Menu", "Loyalty", "PostMenu", "Debug", "Iiko", "HttpServer", "Printing"}) {
        for (const QStringList &row : pageTable(QFINDTESTDATA("../../SETTINGS.md"), QString("[%1]").arg(group))) {
            // This key's property has another name; for the other keys the two are the same, or
            // the last comparison fails.
            documented.append(row[0] == "customerIdentifierTypes" ? "identifierTypes" : row[0]);
            // The key is part of both sides so that a failure tells which row is wrong. A list is
            // joined as the page writes it.
            QCOMPARE(qMakePair(row[0], written.value(group, row[0]).toStringList().join(", ")),
                     qMakePair(row[0], row[1]));
        }
    }
    documented.sort();
    // Works both ways: a property that the page lacks fails, and so does a key on the page without
    // a property.
    QCOMPARE(documented, QStringList(defaults.keys()));

    const QByteArray firstRun = fileData();
    // Loading the file it has just filled must change neither a value nor a byte.
    settings.loadSettings();
    QCOMPARE(settings.lastError(), "");
    QCOMPARE(properties(settings), defaults);
    QCOMPARE(fileData(), firstRun);
}

void SettingsTest::readsEveryKindOfValue()
{
    Settings settings;
    QCOMPARE(settings.userSessionTimeout(), 60000);
    QCOMPARE(settings.submitBasketTimeout(), 200);
    QCOMPARE(settings.productDescriptionTypes(), QStringList({"card", "info"}));
    QCOMPARE(settings.scanQuickAddMode(), SettingsEnums::ScanQuickAddMode::Sufficient);

    load(settings, R"([General]
allowedReceiptDeliveryMethods = sms , email
ageRestrictedGoodsSaleMode=Verify
adminCard=0012
fontFamily=Roboto, sans
userSessionTimeout=1h30m15s250
userSessionWarningTimeoutDelta=0
scanDelayTimeout=3

[Idle]
carryOutEnabled=No
defaultOrderType=dineIn
idleFooterHeightPercentage=33.9

[Menu]
productDescriptionTypes=
quickAddMode=Simple
showMenuPage=off
productCardType=3

[Loyalty]
customerIdentifierTypes=phone
authEnabled=YES

[PostMenu]
showLocatorPageNotInside=true
)");
    QVERIFY(settings.isValid());
    QCOMPARE(settings.lastError(), "");
    QCOMPARE(settings.allowedReceiptDeliveryMethods(), QStringList({"sms", "email"}));
    QCOMPARE(settings.ageRestrictedGoodsSaleMode(), AgeRestrictedGoodsSaleMode::Verify);
    QCOMPARE(settings.adminCard(), "0012");
    // The ini format splits at commas, so the name arrives as a list; joined again, it has lost
    // the space.
    QCOMPARE(settings.fontFamily(), "Roboto,sans");
    // 1h30m15s250 is 3600000 + 1800000 + 15000 + 250 ms.
    QCOMPARE(settings.userSessionTimeout(), 5415250);
    QCOMPARE(settings.userSessionWarningTimeoutDelta(), 0);
    // A bare number means seconds here, while userSessionTimeout refuses one, as the row with 60
    // shows.
    QCOMPARE(settings.scanDelayTimeout(), 3000);
    QCOMPARE(settings.carryOutEnabled(), false);
    QCOMPARE(settings.defaultOrderType(), "dineIn");
    // 33.9 is cut, not rounded.
    QCOMPARE(settings.idleFooterHeightPercentage(), 33);
    // A key with nothing after it means an empty list; the default "card, info" is for a key that
    // is absent.
    QCOMPARE(settings.productDescriptionTypes(), QStringList());
    QCOMPARE(settings.quickAddMode(), Settings::QuickAddMode::Simple);
    QCOMPARE(settings.showMenuPage(), false);
    QCOMPARE(settings.productCardType(), 3);
    QCOMPARE(settings.identifierTypes(), QStringList("phone"));
    QCOMPARE(settings.authEnabled(), true);
    QCOMPARE(settings.showLocatorPageNotInside(), false); // there is no locator page at all
}

void SettingsTest::keepsDefaultOfWrongValue_data()
{
    QTest::addColumn<QByteArray>("file");
    QTest::addColumn<QByteArray>("message");
    QTest::addColumn<QByteArray>("property");
    QTest::addColumn<QVariant>("value");

    const auto row = [](const char *file, const char *message, const char *property, const QVariant &value) {
        QTest::newRow(message) << QByteArray(file) << QByteArray(message) << QByteArray(property) << value;
    };
    // One bad element drops the whole list, the good "sms" too.
    row("[General]\nallowedReceiptDeliveryMethods=sms, e-mail",
        "Bad value for setting allowedReceiptDeliveryMethods: e-mail", "allowedReceiptDeliveryMethods", QStringList());
    // Each value is fine alone; together they are refused, and the list gives way.
    row("[General]\nallowedReceiptDeliveryMethods=sms\nprefiscalMode=true",
        "setting allowedReceiptDeliveryMethods is forbidden when using prefiscalMode", "allowedReceiptDeliveryMethods",
        QStringList());
    row("[General]\nageRestrictedGoodsSaleMode=verify",
        "Unknown ageRestrictedGoodsSaleMode. Expected: Warn, Decline of Verify", "ageRestrictedGoodsSaleMode", 0);
    row("[General]\nageRestrictedGoodsSaleMode=Verify",
        "Verify ageRestrictedGoodsSaleMode requires adminCard to be set", "ageRestrictedGoodsSaleMode", 0);
    // Out of range gives the default 75, not the nearest bound 50.
    row("[General]\ndisabledModeScale=40", "disabledModeScale must be in the range from 50 to 80", "disabledModeScale",
        75);
    // 90s is not carried over into 1m30s.
    row("[General]\nuserSessionTimeout=90s", "Bad value for setting userSessionTimeout: 90s", "userSessionTimeout",
        60000);
    row("[General]\nuserSessionTimeout=0", "Bad value for setting userSessionTimeout: 0", "userSessionTimeout", 60000);
    row("[General]\nuserSessionTimeout=60", "Bad value for setting userSessionTimeout: 60", "userSessionTimeout",
        60000);
    row("[General]\nuserSessionWarningTimeoutDelta=10", "Bad value for setting userSessionWarningTimeoutDelta: 10",
        "userSessionWarningTimeoutDelta", 10000);
    row("[General]\npreorderMode=never", "Bad value for setting preorderMode: never", "preorderMode", false);
    row("[General]\nscanDelayTimeout=-1", "Bad value for setting scanDelayTimeout: -1", "scanDelayTimeout", 2000);
    row("[General]\nfirstCharCut=-1", "Bad value for setting firstCharCut: -1", "firstCharCut", 0);

    row("[Idle]\nidlePageDisplayMode=Video", "Bad value for setting idlePageDisplayMode: Video", "idlePageDisplayMode",
        "image");
    row("[Idle]\nidlePageDisplayMode=imageRotation\nrotationIntervalTimeout=10",
        "Rotation interval must comply with the XXhXXmXXsXXX format and be greater than 0s.", "rotationIntervalTimeout",
        10000);
    row("[Idle]\ncarryOutEnabled=false\ndineInEnabled=false",
        "Neither carry out nor dine in are enabled in config file", "dineInEnabled", true);
    // The file does not name defaultOrderType: its default, carryOut, is what clashes, so the
    // result is dineIn rather than the default.
    row("[Idle]\ncarryOutEnabled=false", "Bad value for setting defaultOrderType: carryOut", "defaultOrderType",
        "dineIn");
    row("[Idle]\nmaintenanceFooterHeightPercentage=101", "maintenanceFooterHeightPercentage must be from 0 to 100",
        "maintenanceFooterHeightPercentage", 30);
    // Qt converts "nan" to a double without an error, and comparisons with NaN are false, so a
    // test for "below 0 or above 100" would let it through.
    row("[Idle]\nidleFooterHeightPercentage=nan", "idleFooterHeightPercentage must be from 0 to 100",
        "idleFooterHeightPercentage", 20);

    row("[Menu]\nproductDescriptionTypes=card, page",
        "productDescriptionTypes must contain 'info' and/or 'card', or be empty", "productDescriptionTypes",
        QStringList({"card", "info"}));
    row("[Menu]\nquickAddMode=Fast", "Unknown quickAddMode: Fast | Expected: No, Simple, Sufficient | Defaulting to No",
        "quickAddMode", 0);
    row("[Menu]\nstoppedGoodsViewMode=show", "stoppedGoodsViewMode uncorrect: show Must be hide or cover",
        "stoppedGoodsViewMode", "hide");
    row("[Menu]\nproductCardType=4", "Bad value for setting productCardType: 4", "productCardType", 1);
    // Names are read here, not numbers. The 2 expected is the default, Sufficient, so just the
    // message shows the refusal.
    row("[Menu]\nscanQuickAddMode=2", "Bad value for setting scanQuickAddMode: 2", "scanQuickAddMode", 2);

    row("[Loyalty]\nauthEnabled=true",
        "authEnabled rely on identification and could not be allowed without customerIdentifierTypes", "authEnabled",
        false);
    row("[Loyalty]\ncartAuthType=never", "cartAuthType uncorrect: never Must be hide, optional or force",
        "cartAuthType", "optional");
    row("[PostMenu]\nlocatorMode=table", "Unknown locatorMode: table | Expected: number or name | Defaulting to number",
        "locatorMode", "number");
    row("[PostMenu]\nfinalPageInteractTimeout=20", "Bad value for setting finalPageInteractTimeout: 20",
        "finalPageInteractTimeout", 20000);
    row("[HttpServer]\nport=http", "Bad value for setting port: http", "port", 10000);
}

void SettingsTest::keepsDefaultOfWrongValue()
{
    QFETCH(QByteArray, file);
    QFETCH(QByteArray, message);
    QFETCH(QByteArray, property);

    Settings settings;
    QTest::ignoreMessage(QtCriticalMsg, message);
    // The group added at the end shows that loading goes on after the error.
    load(settings, file + "\n[Debug]\nwindowedMode=true\n");

    QTEST(settings.property(property), "value");
    QCOMPARE(settings.lastError(), QString(message));
    QVERIFY(settings.isValid());
    QVERIFY(settings.windowedMode());
    // mid() leaves out the group header, so the typed lines must still stand together in the file,
    // with the refused value and not the default.
    QVERIFY(fileData().contains(file.mid(file.indexOf('\n')))); // what the staff typed stays
}

void SettingsTest::findsKeysInOtherGroups()
{
    Settings settings;
    load(settings, R"([General]
iikoHost=ws://192.168.1.5
port=8080
windowedMode=true

[Backoffice]
iikoPort=9000
userSessionTimeout=2m

[HttpServer]
port=8081

[Terminal]
ip=10.0.0.7
)");
    QCOMPARE(settings.iikoHost(), "ws://192.168.1.5");
    QCOMPARE(settings.iikoPort(), 9000);
    QCOMPARE(settings.userSessionTimeout(), 120000);
    QCOMPARE(settings.port(), 8081); // its own group goes first
    QCOMPARE(settings.ip(), ""); // that one is the terminal's
    QCOMPARE(settings.windowedMode(), false); // this key never stood elsewhere
    // Filling in missing keys must take the one found in [Backoffice] as present, or iikoPort
    // would be in the file twice.
    QCOMPARE(fileData().count("iikoPort"), 1);
}

void SettingsTest::handsOnTheDeviceGroups()
{
    Settings settings;
    load(settings, R"([Terminal]
type=QNB
port=/dev/ttyS0

[FP]
type=Compound
fiscal\type=KSA
printer\type=System

[FiscalSchedule]
mon=09:00, 22:00
)");
    QCOMPARE(settings.terminalArgs(), QVariantMap({{"type", "QNB"}, {"port", "/dev/ttyS0"}}));
    // A backslash in an ini key separates groups for QSettings, so fiscal\type becomes a map
    // within the map.
    QCOMPARE(settings.fpArgs(),
             QVariantMap({{"type", "Compound"},
                          {"fiscal", QVariantMap{{"type", "KSA"}}},
                          {"printer", QVariantMap{{"type", "System"}}}}));
    QCOMPARE(settings.fpArgs2(), QVariantMap());
    QCOMPARE(settings.fiscalSchedule(), QVariantMap({{"mon", QStringList({"09:00", "22:00"})}}));
}

void SettingsTest::isNotValidWithoutReadableFile()
{
    Settings settings;
    QTest::ignoreMessage(QtCriticalMsg, "Filename is empty");
    settings.loadSettings();
    QVERIFY(!settings.isValid());
    QCOMPARE(settings.lastError(), "Filename is empty");

    settings.setFilename(m_dir->path()); // a folder cannot be read, even by root
    QTest::ignoreMessage(QtCriticalMsg, qPrintable("Could not read settings file " + m_dir->path()));
    settings.loadSettings();
    QVERIFY(!settings.isValid());
}

void SettingsTest::keepsTheTerminalId()
{
    const QUuid tid = QUuid::createUuid();
    Settings settings;
    load(settings, "[Debug]\nwindowedMode=true\n");
    QSignalSpy changed(&settings, &Settings::tidChanged);
    settings.saveTid(tid);
    QCOMPARE(changed.count(), 1);

    // A second object reads the same file, so the id has to come from the disk; windowedMode shows
    // that saving kept the rest.
    Settings restarted;
    restarted.setFilename(path());
    restarted.loadSettings();
    QCOMPARE(restarted.tid(), tid);
    QVERIFY(restarted.windowedMode());

    settings.setFilename(m_dir->path());
    QTest::ignoreMessage(QtCriticalMsg, "Could not save the terminal id");
    settings.saveTid(tid);
}

void SettingsTest::readsTerminalId_data()
{
    QTest::addColumn<QByteArray>("text");
    QTest::addColumn<QUuid>("tid");

    const QUuid tid("{67c8770b-44f1-410a-ab9a-f9b5446f13ee}");
    QTest::newRow("braces") << QByteArray("{67c8770b-44f1-410a-ab9a-f9b5446f13ee}") << tid;
    QTest::newRow("plain") << QByteArray("67c8770b-44f1-410a-ab9a-f9b5446f13ee") << tid;
    // Text that is no UUID gives the null id, and readsTerminalId expects no error for it.
    QTest::newRow("no id") << QByteArray("kiosk 7") << QUuid();

    // QSettings writes a type without a text form of its own as @Variant(...), a serialized
    // QVariant. Such an entry must give the same id as the readable ones.
    QTest::newRow("binary") << QByteArray(
        R"(@Variant(\0\0\0\x7f\0\0\0\x6QUuid\0g\xc8w\vD\xf1\x41\n\xab\x9a\xf9\xb5\x44o\x13\xee))")
                            << tid;
}

void SettingsTest::readsTerminalId()
{
    QFETCH(QByteArray, text);
    Settings settings;
    load(settings, "[Iiko]\ntid=" + text + '\n');
    QTEST(settings.tid(), "tid");
    QCOMPARE(settings.lastError(), "");
}

void SettingsTest::namesItsEnumerationsInQml()
{
    Settings settings;
    // Neither this value nor the next is the default, so a property stuck at its default would be
    // noticed.
    settings.update_quickAddMode(Settings::QuickAddMode::Simple);
    settings.update_ageRestrictedGoodsSaleMode(AgeRestrictedGoodsSaleMode::Verify);
    // Uncreatable: QML gets the names of the enumerations but cannot make an object of the type.
    qmlRegisterUncreatableType<Settings>("kelvane.zet", 1, 0, "Settings", "");
    qmlRegisterUncreatableMetaObject(AgeRestrictedGoodsSaleMode::staticMetaObject, "kelvane.zet", 1, 0,
                                     "AgeRestrictedGoodsSaleMode", "");

    // Declared after settings, so the engine, whose context points at it, is destroyed first.
    QQmlEngine engine;
    engine.rootContext()->setContextProperty("settings", &settings);
    QQmlComponent component(&engine);
    // === converts nothing, so the property must reach QML as the same number that the name stands
    // for.
    component.setData(R"(
        import QtQml 2.15
        import kelvane.zet 1.0
        QtObject {
            property bool quickAdd: settings.quickAddMode === Settings.QuickAddMode.Simple
            property bool saleMode: settings.ageRestrictedGoodsSaleMode === AgeRestrictedGoodsSaleMode.Verify
        })",
                      {});
    const std::unique_ptr<QObject> object(component.create());
    QVERIFY2(object, qPrintable(component.errorString()));
    QVERIFY(object->property("quickAdd").toBool());
    QVERIFY(object->property("saleMode").toBool());
}

void SettingsTest::namesTheLineOfAnOpenQuote()
{
    const QByteArray typed = "[FP]\ncompanyName=ООО \"Ромашка\n[General]\npreorderMode=true\n";
    Settings settings;
    load(settings, typed);
    QCOMPARE(settings.lastError(), path() + ": the quote in line 2 is not closed");
    QVERIFY(settings.preorderMode());
    // Unlike on the first run, no defaults are filled in: the file stays as typed, to the byte.
    QCOMPARE(fileData(), typed);
}

QTEST_GUILESS_MAIN(SettingsTest)
#include "settingstest.moc"
