/*
 * Checks two Markdown pages against the device drivers. Groups found in SETUP.md are read through
 * VeskSettings and have to make a valid terminal or registrar, and the tables of SETTINGS.md have
 * to agree with the arguments that the drivers declare. SETUP.md is read once, before the tests,
 * and the data functions turn the page or the drivers' lists into rows. Files that a group refers
 * to are swapped for ones from the source tree or from a temporary folder.
 */
#include "pagetable.h"
#include "printservice.h"
#include "ucs/ucssession.h"
#include "ucspeer.h"
#include "veskfiscal.h"
#include "veskfiscalprinter.h"
#include "veskpayment.h"
#include "veskprinter.h"
#include "vesksettings.h"

#include <QDir>
#include <QRegularExpression>
#include <QTest>

#include <memory>

// Test columns travel in a QVariant, so the element type of the QList<Argument> column has to be
// known to the meta-type system.
Q_DECLARE_METATYPE(Argument)

/// The devices' groups in SETUP.md, which people copy into their settings, and their keys in SETTINGS.md.
class SetupPageTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void groupMakesAValidDevice_data();
    void groupMakesAValidDevice();
    void namesEveryTerminal();
    void namesEverySettingOfADevice_data();
    void namesEverySettingOfADevice();

private:
    QString create(const QString &name, const QByteArray &content = {}) const;
    void provideVendorsFiles(QVariantMap &terminal) const;

    QString m_page;
    QTemporaryDir m_folder;
    PrintService m_printService;
};

// Qt Test runs this before the data functions, so m_page is filled by the time they search it. If
// a check fails here, the tests of the class are not run.
void SetupPageTest::initTestCase()
{
    QFile page(QFINDTESTDATA("../../SETUP.md"));
    QVERIFY(page.open(QIODevice::ReadOnly));
    m_page = QString::fromUtf8(page.readAll());
    UcsSession::libraryName = UcsPeer::libraryPath();
    QVERIFY(m_printService.start());
}

// Truncates a file of the same name, so a later row starts afresh. The file is closed on return,
// which means its content is written out before the caller opens it.
QString SetupPageTest::create(const QString &name, const QByteArray &content) const
{
    QFile file(m_folder.filePath(name));
    file.open(QIODevice::WriteOnly);
    file.write(content);
    return file.fileName();
}

void SetupPageTest::provideVendorsFiles(QVariantMap &terminal) const
{
    // A key that the group lacks stays absent, so a setting forgotten on the page is not supplied
    // here.
    const auto replace = [&](const char *key, const QString &path) {
        if (terminal.contains(key))
            terminal[key] = path;
    };
    replace("configPath", QFINDTESTDATA("../../standins/ucs/approving.cfg"));
    // Sberbank gets the folder that holds the created file, any other type the path of the file
    // itself.
    replace("path", terminal["type"] == "Sberbank" ? QFileInfo(create("sb_pilot")).path() : create("cashreg"));
}

void SetupPageTest::groupMakesAValidDevice_data()
{
    QTest::addColumn<QString>("name");
    QTest::addColumn<QString>("text");

    // A group is its header, the type on the very next line, and then the lines that start with a
    // word character. A blank line or the next "[" ends it. From "[FP]", "type=Atol" the captures
    // are "FP" and "Atol".
    const QRegularExpression group(R"(^\[(Terminal|FP)\]\ntype=(\w+)\n(\w.*\n)*)", QRegularExpression::MultilineOption);
    QVERIFY(m_page.contains(group)); // without rows the test would only be skipped
    for (auto matches = group.globalMatch(m_page); matches.hasNext();) {
        const QRegularExpressionMatch match = matches.next();
        // The whole match goes into the row, header included, because it is later read as a
        // settings file of its own.
        QTest::newRow(qPrintable(match.captured(2))) << match.captured(1) << match.captured();
    }
}

void SetupPageTest::groupMakesAValidDevice()
{
    QFETCH(QString, name);
    QFETCH(QString, text);

    QVariantMap settings = VeskSettings(create("settings.ini", text.toUtf8())).group(name);
    if (name == "Terminal") {
        provideVendorsFiles(settings);
        const std::unique_ptr<VeskPayment> terminal(VeskPayment::create(settings, nullptr));
        QVERIFY(terminal && terminal->isValid());
        return;
    }
    if (settings.value("printer").toMap()["type"] == "System") // its files lie beside the kiosk, not beside this test
        settings["printer"] = m_printService.settings();
    const std::unique_ptr<veskfp::VeskFiscalPrinter> registrar(veskfp::VeskFiscalPrinter::create(settings, nullptr));
    QVERIFY(registrar && registrar->valid());
}

// Covers what groupMakesAValidDevice() cannot notice: a terminal that the drivers know and the
// page leaves out.
void SetupPageTest::namesEveryTerminal()
{
    const QStringList types = VeskPayment::processors();
    for (const QString &type : types)
        QVERIFY2(m_page.contains("type=" + type), qPrintable(type));
}

void SetupPageTest::namesEverySettingOfADevice_data()
{
    QTest::addColumn<QString>("heading");
    QTest::addColumn<QList<Argument>>("arguments");

    const QStringList terminals = VeskPayment::processors();
    for (const QString &type : terminals)
        QTest::newRow(qPrintable(type)) << "[Terminal]" << VeskPayment::arguments(type);
    const QString registrars = "[FP] and [FP2]";
    // The registrars are listed by hand, unlike the terminals, so a new one has to be added here.
    // KSA and System share their heading but get their arguments from other classes.
    for (const char *type : {"Atol", "Pirit", "RAFP", "Shtrikh", "RRElectro"})
        QTest::newRow(type) << registrars << veskfp::VeskFiscalPrinter::arguments(type);
    QTest::newRow("KSA") << registrars << veskfp::VeskFiscal::arguments("KSA");
    QTest::newRow("System") << registrars << veskfp::VeskPrinter::arguments("System");
}

void SetupPageTest::namesEverySettingOfADevice()
{
    QFETCH(QString, heading);
    QFETCH(QList<Argument>, arguments);

    QMap<QString, QString> documented;
    for (const QStringList &row : pageTable(QFINDTESTDATA("../../SETTINGS.md"), heading)) {
        // One table row may serve several types: "Atol, Pirit" in its first cell counts for both.
        // The data tag is the type being tested.
        if (row[0].split(", ").contains(QTest::currentDataTag()))
            documented.insert(row[1], row[2]);
    }
    QMap<QString, QString> expected;
    for (const Argument &argument : arguments) {
        // Some have a default of their own in the driver.
        const QString value
            = argument.defaultValue.isNull() ? documented.value(argument.name) : argument.defaultValue.toString();
        // A mandatory argument has to read "needed", whatever its default. Without a default the
        // documented text is taken over, so only the name is compared; a name missing from the
        // page still gets an entry here and fails the comparison.
        expected.insert(argument.name, argument.mandatory ? "needed" : value);
    }
    QCOMPARE(documented, expected);
}

QTEST_MAIN(SetupPageTest)
#include "setuppagetest.moc"
