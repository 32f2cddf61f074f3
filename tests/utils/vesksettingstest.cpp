/*
 * Tests VeskSettings on real ini files in a temporary folder: reading values and groups, filling
 * in defaults, writing single values and converting durations. The file tests compare both the
 * values that come back and the exact bytes on the disk. The order of calls matters in them:
 * value() notes the default of a key that the file lacks, complete() writes the noted defaults,
 * and setValue() writes at once. FullDisk and impossible paths make writing fail, and then the old
 * text has to survive.
 */
#include "vesksettings.h"
#include "fulldisk.h"

#include <QFile>
#include <QTemporaryDir>
#include <QTest>

class VeskSettingsTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void readsValues_data();
    void readsValues();
    void nestsKeysOfGroup();
    void leavesFileFilledIn();
    void keepsWhatStandsInFile();
    void keepsValuesBelowMissingQuote();
    void leavesFileAsItIsOnFullDisk();
    void hidesFileFromOthers();
    void writesValueAtOnce_data();
    void writesValueAtOnce();
    void survivesUnusableFile_data();
    void survivesUnusableFile();
    void readsDuration_data();
    void readsDuration();

private:
    void write(const QByteArray &text);
    QByteArray text() const;

    std::unique_ptr<QTemporaryDir> m_dir;
    QString m_path;
};

void VeskSettingsTest::init()
{
    m_dir = std::make_unique<QTemporaryDir>();
    m_path = m_dir->filePath("etc/settings.ini");
}

void VeskSettingsTest::write(const QByteArray &text)
{
    QVERIFY(QDir().mkpath(m_dir->filePath("etc")));
    QFile file(m_path);
    QVERIFY(file.open(QIODevice::WriteOnly));
    QCOMPARE(file.write(text), text.size());
}

QByteArray VeskSettingsTest::text() const
{
    QFile file(m_path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

void VeskSettingsTest::readsValues_data()
{
    QTest::addColumn<QByteArray>("file");
    QTest::addColumn<QVariant>("defaultValue");
    QTest::addColumn<QVariant>("value");

    const QVariant list = QStringList{"card", "info"};
    const QVariant noList = QStringList();
    QTest::newRow("plain section") << QByteArray("[General]\nkey=x") << QVariant() << QVariant("x");
    QTest::newRow("above all sections") << QByteArray("key=x") << QVariant() << QVariant("x");
    QTest::newRow("section that QSettings writes") << QByteArray("[%General]\nkey=x") << QVariant() << QVariant("x");
    // [General] wins although [%General] stands above it.
    QTest::newRow("plain section first") << QByteArray("[%General]\nkey=x\n[General]\nkey=y") << QVariant()
                                         << QVariant("y");
    QTest::newRow("missing") << QByteArray("[Other]\nkey=x") << QVariant(7) << QVariant(7);
    QTest::newRow("beside a line without sense")
        << QByteArray("[General]\n<<<<\nkey=x\n=") << QVariant() << QVariant("x");
    // A quote in a comment opens no text, and what follows the semicolon is not part of the value.
    QTest::newRow("below a quote in a comment")
        << QByteArray("# screen 21.5\"\nkey=x ; 7\"") << QVariant() << QVariant("x");
    // Each quote stays open on its own line; taken as a pair they would swallow key=x between
    // them.
    QTest::newRow("between two open quotes") << QByteArray("a=\"1\nkey=x\nb=\"2") << QVariant() << QVariant("x");
    QTest::newRow("of two lines") << QByteArray("key=\"a\nb\"") << QVariant() << QVariant("a\nb");
    QTest::newRow("UTF-8") << QByteArray("[General]\nkey=Чек № 1") << QVariant() << QVariant("Чек № 1");
    QTest::newRow("list") << QByteArray("[General]\nkey= card , info ") << noList << list;
    QTest::newRow("list without a default") << QByteArray("[General]\nkey=card,info") << QVariant() << list;
    // A list as the default makes even a single item a list; without a default it takes a comma.
    QTest::newRow("list of one") << QByteArray("[General]\nkey=card") << list << QVariant(QStringList("card"));
    // An empty value is present, not missing, so it gives an empty list or text and not the
    // default.
    QTest::newRow("cleared list") << QByteArray("[General]\nkey=") << list << noList;
    QTest::newRow("cleared text") << QByteArray("[General]\nkey=") << QVariant("x") << QVariant("");
    QTest::newRow("comma in quotes") << QByteArray("[General]\nkey=\"a, b; c\"") << QVariant() << QVariant("a, b; c");
}

void VeskSettingsTest::readsValues()
{
    QFETCH(QByteArray, file);
    QFETCH(QVariant, defaultValue);
    QFETCH(QVariant, value);

    write(file);
    VeskSettings settings(m_path);
    QVERIFY(settings.isReadable());
    const QVariant actual = settings.value("General", "key", defaultValue);
    QCOMPARE(actual, value);
    QCOMPARE(actual.type(), value.type()); // variants of different types may be equal
}

void VeskSettingsTest::nestsKeysOfGroup()
{
    // Backslash and slash both separate levels, so width lies in the map "page" inside the map
    // "printer". Numbers stay text, as "15" shows.
    write("[FP]\ntype=CompoundFP\nfiscal\\type=KSA\nfiscal/vat=15\nprinter\\page\\width=80\n[Menu]\nflatStyle=true\n");

    const QVariantMap expected{{"type", "CompoundFP"},
                               {"fiscal", QVariantMap{{"type", "KSA"}, {"vat", "15"}}},
                               {"printer", QVariantMap{{"page", QVariantMap{{"width", "80"}}}}}};
    const VeskSettings settings(m_path);
    QCOMPARE(settings.group("FP"), expected);
    QCOMPARE(settings.group("FP2"), QVariantMap());
    QCOMPARE(settings.groups(), QStringList({"FP", "Menu"}));
}

void VeskSettingsTest::leavesFileFilledIn()
{
    VeskSettings settings(m_path);
    QVERIFY(settings.isReadable());
    // These calls matter for their side effect: value() notes the default of a missing key, and
    // the file appears only with complete().
    settings.value("Menu", "productDescriptionTypes", QStringList{"card", "info"});
    settings.value("Menu", "flatStyle", false);
    settings.value("General", "disabledModeScale", 75);
    settings.value("General", "adminCard", "");
    settings.value("General", "allowedReceiptDeliveryMethods", QStringList());
    QVERIFY(!QFile::exists(m_path));
    settings.complete();

    // Sections and keys come out sorted, and the empty defaults of adminCard and
    // allowedReceiptDeliveryMethods are left out.
    QCOMPARE(text(),
             QByteArray("[General]\ndisabledModeScale=75\n\n"
                        "[Menu]\nflatStyle=false\nproductDescriptionTypes=card, info\n"));
}

void VeskSettingsTest::keepsWhatStandsInFile()
{
    write("; by the service, do not touch\n[Rules]\n*.debug=false\nzet.core=maybe\nno sense\n\n"
          "[General]\r\nfontFamily=😀 C:\\dir");

    VeskSettings settings(m_path);
    settings.value("General", "fontFamily", "roboto");
    settings.complete();
    QVERIFY(!text().endsWith('\n')); // nothing was missing, so nothing was written

    settings.value("General", "port", 1);
    // "no sense" stands in the file without an equals sign, so it counts as missing; its default
    // is added and the old line stays.
    settings.value("Rules", "no sense", 1);
    settings.complete();
    QCOMPARE(text(),
             QByteArray("; by the service, do not touch\n[Rules]\nno sense=1\n*.debug=false\nzet.core=maybe\n"
                        "no sense\n\n[General]\r\nport=1\nfontFamily=😀 C:\\dir\n"));
}

void VeskSettingsTest::keepsValuesBelowMissingQuote()
{
    const QByteArray typed = "[General]\nfontFamily=\"Roboto\nport=5\n";
    write(typed);
    VeskSettings settings(m_path);
    QCOMPARE(settings.value("General", "port", 1), QVariant("5"));
    settings.value("General", "missing", 1);
    QTest::ignoreMessage(QtWarningMsg, qPrintable(m_path + ": the quote in line 2 is not closed"));
    settings.complete();
    // With a quote left open complete() adds nothing, while setValue() can still append a section.
    QCOMPARE(text(), typed);
    QVERIFY(settings.setValue("Iiko", "tid", 1));
    QCOMPARE(text(), typed + "\n[Iiko]\ntid=1\n");
}

void VeskSettingsTest::leavesFileAsItIsOnFullDisk()
{
    const QByteArray typed = "[Terminal]\ntype=Dummy\n";
    write(typed);
    VeskSettings settings(m_path);
    // Both rooms are too small for the new text; a write that fails must leave the old file as it
    // was.
    for (int room : {0, 10}) {
        const FullDisk disk(room);
        QVERIFY(!settings.setValue("Iiko", "tid", 1));
        QCOMPARE(text(), typed);
    }
    QCOMPARE(QDir(m_dir->filePath("etc")).entryList(QDir::Files), QStringList("settings.ini"));
    QVERIFY(settings.setValue("Iiko", "tid", 1));
}

void VeskSettingsTest::hidesFileFromOthers()
{
    // The low byte holds the rights of group and others, one hex digit each: 0x6644 gives 0x44
    // before the settings are opened and must give 0 after.
    const auto othersRights = [this] { return int(QFileInfo(m_path).permissions()) & 0xff; };
    write("[Terminal]\npassword=30\n");
    QVERIFY(QFile::setPermissions(m_path, QFile::Permissions(0x6644)));
    VeskSettings settings(m_path);
    QCOMPARE(othersRights(), 0);

    QVERIFY(QFile::remove(m_path));
    QVERIFY(settings.setValue("Iiko", "tid", 1));
    QCOMPARE(othersRights(), 0);
}

void VeskSettingsTest::writesValueAtOnce_data()
{
    QTest::addColumn<QVariant>("value");

    QTest::newRow("text") << QVariant("{6f1c3c0e-0000-4000-8000-000000000001}");
    // These signs could be read as ini syntax: the leading space, semicolon, comma, quotes, equals
    // sign, backslash and line break must all survive the way to the file and back.
    QTest::newRow("signs with a meaning") << QVariant(" a;b, \"c\" = \\d\n@");
    // QSettings would read this text as a binary value; here it must come back as text.
    QTest::newRow("like a binary value") << QVariant("@ByteArray(x)");
    QTest::newRow("Russian") << QVariant("Касса №1 😀");
    QTest::newRow("list") << QVariant(QStringList{"a, b", "c"});
    QTest::newRow("empty") << QVariant("");
}

void VeskSettingsTest::writesValueAtOnce()
{
    QFETCH(QVariant, value);

    // The byte order mark, the spaces in the heading and around the equals sign and the doubled
    // tid must not keep setValue() from finding its key in the right section.
    write("\xEF\xBB\xBF[Iiko]\ntid=2\n[ General ]\ntid = 3\nport=5\ntid=4\n");
    VeskSettings settings(m_path);
    settings.value("General", "new", 1);
    QVERIFY(settings.setValue("General", "tid", value));
    QCOMPARE(settings.value("General", "tid"), value);

    // A second object reads from the disk, so nothing kept in memory by the first can hide a bad
    // write; it also shows that setValue() wrote the noted default "new".
    VeskSettings fresh(m_path);
    QCOMPARE(fresh.value("General", "tid"), value);
    QCOMPARE(fresh.value("General", "port"), QVariant("5"));
    QCOMPARE(fresh.value("General", "new"), QVariant("1"));
    QCOMPARE(fresh.value("Iiko", "tid"), QVariant("2"));
    // One is left in each section: the doubled line is gone.
    QCOMPARE(text().count("tid"), 2);
}

void VeskSettingsTest::survivesUnusableFile_data()
{
    QTest::addColumn<QString>("path");
    QTest::addColumn<bool>("readable");

    QTest::newRow("cannot be opened") << "etc" << false;
    // The parent is a file, so nothing can exist at this path, which counts as a missing file and
    // hence as readable.
    QTest::newRow("cannot be created") << "etc/settings.ini/settings.ini" << true;
}

void VeskSettingsTest::survivesUnusableFile()
{
    QFETCH(QString, path);
    QFETCH(bool, readable);

    write("[General]\nkey=x\n");
    path = m_dir->filePath(path);
    VeskSettings settings(path);
    QCOMPARE(settings.isReadable(), readable);
    QVERIFY(!settings.setValue("General", "key", 1));
    QCOMPARE(settings.value("General", "key"), QVariant(1));

    QCOMPARE(settings.value("General", "other", 2), QVariant(2));
    QTest::ignoreMessage(QtWarningMsg, qPrintable("Could not write the defaults into " + path));
    settings.complete();
    QCOMPARE(text(), QByteArray("[General]\nkey=x\n"));
}

void VeskSettingsTest::readsDuration_data()
{
    QTest::addColumn<int>("ms");
    QTest::addColumn<bool>("ok");
    QTest::addColumn<bool>("isTime");

    QTest::newRow("200") << 200 << true << true;
    QTest::newRow("0") << 0 << true << true;
    QTest::newRow("10s") << 10000 << true << true;
    QTest::newRow("1m") << 60000 << true << true;
    // 3600000 + 1800000 + 15000 + 250 = 5415250; the digits after the last unit are milliseconds,
    // so "2s5" is 2005 and not 2500.
    QTest::newRow("1h30m15s250") << 5415250 << true << true;
    QTest::newRow("2s5") << 2005 << true << true;
    QTest::newRow("23h59m59s999") << 86399999 << true << true;
    // Shaped like a time but out of range: fails without a message.
    QTest::newRow("24h") << 0 << false << true;
    QTest::newRow("60m") << 0 << false << true;
    QTest::newRow("90s") << 0 << false << true;
    QTest::newRow("") << 0 << false << true;
    QTest::newRow("5000") << 0 << false << false;
    QTest::newRow("1m10h") << 0 << false << false;
    QTest::newRow("10 s") << 0 << false << false;
    QTest::newRow("10s\n") << 0 << false << false;
    QTest::newRow("-5") << 0 << false << false;
}

void VeskSettingsTest::readsDuration()
{
    QFETCH(int, ms);
    QFETCH(bool, ok);
    QFETCH(bool, isTime);

    const QString text = QTest::currentDataTag();
    if (!isTime)
        QTest::ignoreMessage(QtCriticalMsg, qPrintable("Invalid time format detected " + text));
    // Starts as the opposite of what is expected, so a call that never sets it fails the test.
    bool wasOk = !ok;
    QCOMPARE(VeskSettings::durationToMs(text, &wasOk), ms);
    QCOMPARE(wasOk, ok);
}

QTEST_GUILESS_MAIN(VeskSettingsTest)
#include "vesksettingstest.moc"
