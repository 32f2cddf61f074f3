/*
 * Checks how Theme takes its values from a JSON file and from maps that the back office sends.
 * parseFromFile is given the file's name without its ending, and parseFromIiko then saves there
 * what it accepts, so a second Theme reading the same name stands for the next start. Data that is
 * refused changes neither the theme in use nor the file. Each test works on its own copy of
 * visualconfig.json, in a temporary folder that init() makes anew.
 */
#include "theme.h"

#include <QFile>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>

#include <cmath>

class ThemeTest : public QObject
{
    Q_OBJECT

public:
    // initMain runs before the application object is made; Qt reads the variable at that point, so
    // init() would be too late.
    static void initMain() { qputenv("QT_SCALE_FACTOR", "2"); } // half the screen that the pages are drawn for

private slots:
    void init();
    void readsTheFile();
    void worksWithoutFile();
    void keepsTheThemeOfTheBackOffice();
    void refusedDataDestroysNothing_data();
    void refusedDataDestroysNothing();
    void namesMissingColour();
    void takesOnlyUsableFactors_data();
    void takesOnlyUsableFactors();

private:
    QString path(const QString &name) const { return m_dir->filePath(name); }
    QByteArray fileData() const;

    std::unique_ptr<QTemporaryDir> m_dir;
};

// Accepted as it is, so tests can break one key at a time. imgPath and language are there to be
// left out: one must not replace the local folder, the other must not reach the file.
static const QVariantMap lumet{{"layout", "lumet"},
                               {"rotation", 90},
                               {"currencyLabel", "EUR"},
                               {"currencySymbol", "€"},
                               {"currencyFullLabel", "EURO"},
                               {"kopeckLabel", "CENT"},
                               {"imgPath", "/somewhere/else"},
                               {"colorPalette", QVariantMap{{"cardText", "#123456"}}},
                               {"text", QVariantMap{{"orderNumberPage", QVariantMap{{"primary", "Danke"}}}}},
                               {"language", QVariantMap{{"de", QVariantMap{}}}}};

void ThemeTest::init()
{
    m_dir = std::make_unique<QTemporaryDir>();
    QVERIFY(QFile::copy(QFINDTESTDATA("../../data/visualconfig.json"), path("visualconfig.json")));
}

QByteArray ThemeTest::fileData() const
{
    QFile file(path("visualconfig.json"));
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

void ThemeTest::readsTheFile()
{
    Theme theme;
    QCOMPARE(theme.scaleFactor(), 0.5);
    QSignalSpy applied(&theme, &Theme::colorPaletteChanged);

    theme.parseFromFile(path("visualconfig"));

    QVERIFY(theme.valid());
    QCOMPARE(theme.layout(), "basic");
    QCOMPARE(theme.currencySymbol(), "₽");
    QCOMPARE(theme.scaleFactor(), 0.5);
    QCOMPARE(theme.imgPath(), path("img"));
    QCOMPARE(theme.colorPalette().size(), 18);
    // One signal for the whole file, not one per colour.
    QCOMPARE(applied.count(), 1);
}

void ThemeTest::worksWithoutFile()
{
    Theme theme;
    QTest::ignoreMessage(QtCriticalMsg, qPrintable("Could not read theme file " + path("none.json")));
    theme.parseFromFile(path("none"));

    // Without a file the theme has a layout to show but is not valid until the first accepted
    // data, which also creates none.json.
    QVERIFY(!theme.valid());
    QCOMPARE(theme.layout(), "basic");
    QCOMPARE(theme.imgPath(), path("img"));

    theme.parseFromIiko(lumet);
    QVERIFY(theme.valid());
    QVERIFY(QFile::exists(path("none.json")));
}

void ThemeTest::keepsTheThemeOfTheBackOffice()
{
    Theme theme;
    theme.parseFromFile(path("visualconfig"));
    QSignalSpy applied(&theme, &Theme::colorPaletteChanged);
    theme.parseFromIiko(lumet);
    theme.parseFromIiko(lumet);
    QCOMPARE(applied.count(), 2); // each is confirmed, though the second brings nothing new

    Theme restarted;
    restarted.parseFromFile(path("visualconfig"));
    for (const Theme *shown : {&theme, &restarted}) {
        QVERIFY(shown->valid());
        QCOMPARE(shown->layout(), "lumet");
        QCOMPARE(shown->rotation(), 90);
        QCOMPARE(shown->currencyLabel(), "EUR");
        QCOMPARE(shown->scaleFactor(), 0.5);
        QCOMPARE(shown->imgPath(), path("img"));
        QCOMPARE(shown->colorPalette(), lumet["colorPalette"].toMap());
        QCOMPARE(shown->text(), lumet["text"].toMap());
    }
    QVERIFY(!fileData().contains("language"));
    // Without its first letter, the word matches scaleFactor and fontScaleFactor alike.
    QVERIFY(!fileData().contains("caleFactor")); // the next start may see another screen
}

void ThemeTest::refusedDataDestroysNothing_data()
{
    QTest::addColumn<QString>("key");
    QTest::addColumn<QVariant>("value");
    QTest::addColumn<QByteArray>("message");

    QTest::newRow("shared bundle") << "layout" << QVariant("components")
                                   << QByteArray("Components qrc is basic qrc and does not contain a layout.");
    QTest::newRow("unknown layout") << "layout" << QVariant("neon") << QByteArray("No layout found at :/neon.");
    QTest::newRow("empty layout") << "layout" << QVariant("") << QByteArray("No layout found at :/.");
    // An invalid QVariant stands for a key that is removed; the empty layout above is a valid one
    // and is inserted.
    QTest::newRow("missing key") << "kopeckLabel" << QVariant() << QByteArray("kopeckLabel must be in visualConfig");
    // lumet's palette has cardText only, which will do for its own layout but not for basic.
    QTest::newRow("basic without its colours")
        << "layout" << QVariant("basic") << QByteArray("color `background` must be in color palette");
}

void ThemeTest::refusedDataDestroysNothing()
{
    QFETCH(QString, key);
    QFETCH(QVariant, value);
    QFETCH(QByteArray, message);

    Theme theme;
    theme.parseFromFile(path("visualconfig"));
    const QVariantMap palette = theme.colorPalette();
    const QByteArray file = fileData();
    QSignalSpy applied(&theme, &Theme::colorPaletteChanged);

    QVariantMap data = lumet;
    data.remove(key);
    if (value.isValid())
        data.insert(key, value);
    QTest::ignoreMessage(QtCriticalMsg, message);
    theme.parseFromIiko(data);

    QVERIFY(theme.valid());
    QCOMPARE(applied.count(), 0);
    QCOMPARE(theme.currencySymbol(), "₽");
    QCOMPARE(theme.colorPalette(), palette);
    QCOMPARE(fileData(), file);
}

void ThemeTest::namesMissingColour()
{
    // Renaming the key makes primaryOn missing. In a file that is only reported, while sent data
    // for the basic layout is refused when it lacks a colour.
    const QByteArray text = fileData().replace("\"primaryOn\"", "\"primeryOn\"");
    QFile file(path("own.json"));
    // flush() is needed as the file is still open when Theme reads it.
    QVERIFY(file.open(QIODevice::WriteOnly) && file.write(text) > 0 && file.flush());
    QTest::ignoreMessage(QtCriticalMsg, "color `primaryOn` must be in color palette");
    Theme theme;
    theme.parseFromFile(path("own"));
    QVERIFY(theme.valid()); // the screens have a colour of their own
}

void ThemeTest::takesOnlyUsableFactors_data()
{
    QTest::addColumn<QByteArray>("text");
    QTest::addColumn<double>("factor");

    QTest::newRow("number") << QByteArray("0.75") << 0.75;
    // As text, "NaN" and "inf" convert to doubles without an error, so they have to be refused by
    // their value.
    QTest::newRow("no number") << QByteArray("\"NaN\"") << 0.5;
    QTest::newRow("endless") << QByteArray("\"inf\"") << 0.5;
    QTest::newRow("nothing") << QByteArray("0") << 0.5;
    QTest::newRow("percentage") << QByteArray("100") << 0.5;
    // 0.75 would do by itself, but factors in a file that also names imgPath like this are not
    // taken.
    QTest::newRow("of an earlier version") << QByteArray(R"(0.75, "imgPath": "/opt/zet-iiko/img")") << 0.5;
}

void ThemeTest::takesOnlyUsableFactors()
{
    QFETCH(QByteArray, text);
    QFETCH(double, factor);

    text = fileData().replace("\"rotation\"",
                              "\"scaleFactor\": " + text + ", \"fontScaleFactor\": " + text + ", \"rotation\"");
    QFile file(path("own.json"));
    QVERIFY(file.open(QIODevice::WriteOnly) && file.write(text) > 0 && file.flush());
    Theme theme;
    theme.parseFromFile(path("own"));
    QCOMPARE(theme.scaleFactor(), factor);
    // The font factor is 0.75 only when the file's factors are taken; otherwise it depends on the
    // screen, so no fixed value is expected.
    QCOMPARE(theme.fontScaleFactor() == 0.75, factor == 0.75);
    QVERIFY(std::isfinite(theme.fontScaleFactor()) && theme.fontScaleFactor() > 0);

    // The back office's themes take it over, unless one names another.
    for (const double named : {factor, 0.6}) {
        QVariantMap sent = lumet;
        // In the row "number", the first round sends no factor and 0.75 must survive both themes;
        // the second sends 0.6, which the lumet after it, naming none, must not undo.
        if (named != factor)
            sent.insert("scaleFactor", named);
        theme.parseFromIiko(sent);
        theme.parseFromIiko(lumet);
        Theme restarted;
        restarted.parseFromFile(path("own"));
        QCOMPARE(restarted.scaleFactor(), named);
        QCOMPARE(restarted.fontScaleFactor(), theme.fontScaleFactor());
    }
}

// Theme works its factors out from the screen, so a guiless application would not do.
QTEST_MAIN(ThemeTest)
#include "themetest.moc"
