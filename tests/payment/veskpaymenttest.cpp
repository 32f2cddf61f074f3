/*
 * Checks what the payment terminals have in common: creation by name and the saving of slips. The
 * static slip path is the state that ties the tests together, so init() points it into a fresh
 * temporary folder before each test and each data row. Terminals are made through
 * VeskPayment::create(), mostly the Dummy one, which needs no settings but its type. Expected
 * error messages are announced before the call that causes them, and Qt fails the test if they do
 * not come.
 */
#include "veskpayment.h"

#include <QDir>
#include <QFile>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <QTest>

#include <memory>

class VeskPaymentTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void createsByName();
    void refusesUnknownNames_data();
    void refusesUnknownNames();
    void savesSlip_data();
    void savesSlip();
    void goesOnWithoutSlipFolder();

private:
    std::unique_ptr<QTemporaryDir> m_folder;
};

void VeskPaymentTest::init()
{
    m_folder = std::make_unique<QTemporaryDir>();
    // None of these nested folders exists yet, so saving a slip has to create the whole path. The
    // slash at the end matters, because file names are appended to the path directly.
    VeskPayment::slipPath = m_folder->filePath("slip/of/terminal/");
}

void VeskPaymentTest::createsByName()
{
    for (const QString &name : VeskPayment::processors()) {
        // The test object is the parent, so a terminal that a failed check leaves behind still has
        // an owner. Otherwise it is deleted here, before the next one is created.
        VeskPayment *terminal = VeskPayment::create({{"type", name}}, this);
        QVERIFY(terminal);
        QCOMPARE(terminal->parent(), this);
        QCOMPARE(terminal->processorName(), name);
        delete terminal;
    }
    QCOMPARE(VeskPayment::arguments("Dummy").first().name, "instantMode");
}

void VeskPaymentTest::refusesUnknownNames_data()
{
    QTest::addColumn<QVariantMap>("args");
    QTest::addColumn<QByteArray>("message");

    // The candidates come from the same list that createsByName() walks through, so a new
    // processor does not break the expected text. The placeholder is filled in per row on a copy,
    // as replace() changes the array in place.
    const QByteArray unknown = "VeskPayment::create: Unknown processor name: '%1'. Candidates are: "
        + VeskPayment::processors().join(", ").toUtf8();
    QTest::newRow("missing") << QVariantMap{} << QByteArray("VeskPayment: Missing fiscal name in args");
    // Names are compared exactly: neither another case nor a class prefix is accepted.
    QTest::newRow("lower case") << QVariantMap{{"type", "dummy"}} << QByteArray(unknown).replace("%1", "dummy");
    QTest::newRow("with class") << QVariantMap{{"type", "VeskPayment::Dummy"}}
                                << QByteArray(unknown).replace("%1", "VeskPayment::Dummy");
}

void VeskPaymentTest::refusesUnknownNames()
{
    QFETCH(QVariantMap, args);
    QFETCH(QByteArray, message);

    QTest::ignoreMessage(QtCriticalMsg, message);
    QVERIFY(!VeskPayment::create(args, this));
}

void VeskPaymentTest::savesSlip_data()
{
    QTest::addColumn<QString>("type");
    QTest::addColumn<QString>("letter");

    QTest::newRow("payment") << "P"
                             << "P";
    QTest::newRow("lower case") << "p"
                                << "Q";
    // The type becomes part of a file name. One that is not a known letter is written as Q, so the
    // path in it cannot lead out of the slip folder.
    QTest::newRow("path") << "../../P"
                          << "Q";
}

void VeskPaymentTest::savesSlip()
{
    QFETCH(QString, type);
    QFETCH(QString, letter);

    // There is no parent here, as the unique_ptr is the sole owner.
    const std::unique_ptr<VeskPayment> terminal(VeskPayment::create({{"type", "Dummy"}}, nullptr));
    QVERIFY(terminal->saveSlip({"Сумма 12.50 ₽", "", "ОДОБРЕНО"}, type));
    const QFile::Permissions rights = QFile::permissions(VeskPayment::slipPath);
    // Slips are for the owner alone: nobody else may list the folder or enter it.
    QVERIFY(!(rights & (QFile::ReadGroup | QFile::ExeGroup | QFile::ReadOther | QFile::ExeOther)));

    const QStringList files = QDir(VeskPayment::slipPath).entryList(QDir::Files);
    QCOMPARE(files.size(), 1);
    // The name consists of date, time, letter and processor, such as
    // 2024-01-31_12-30-00_P_Dummy.log.
    const QRegularExpression name("^\\d{4}-\\d\\d-\\d\\d_\\d\\d-\\d\\d-\\d\\d_" + letter + "_Dummy\\.log$");
    QVERIFY2(name.match(files.first()).hasMatch(), qPrintable(files.first()));
    QFile file(VeskPayment::slipPath + files.first());
    QVERIFY(file.open(QIODevice::ReadOnly));
    // The text is UTF-8 with a line break after every line, the last one included, and an empty
    // line is kept.
    QCOMPARE(QString::fromUtf8(file.readAll()), "Сумма 12.50 ₽\n\nОДОБРЕНО\n");
}

void VeskPaymentTest::goesOnWithoutSlipFolder()
{
    // A plain file now has the name of the first folder to be created, so the path cannot be made.
    // Saving must report this and return false.
    QFile blocker(m_folder->filePath("slip"));
    QVERIFY(blocker.open(QIODevice::WriteOnly));

    const std::unique_ptr<VeskPayment> terminal(VeskPayment::create({{"type", "Dummy"}}, nullptr));
    QTest::ignoreMessage(QtCriticalMsg, "Error: can't create folder '" + VeskPayment::slipPath.toUtf8() + "'.");
    QVERIFY(!terminal->saveSlip({"line"}, "P"));
}

QTEST_GUILESS_MAIN(VeskPaymentTest)
#include "veskpaymenttest.moc"
