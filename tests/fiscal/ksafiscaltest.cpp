/*
 * Creates a fiscal device of type KSA and checks the invoice that it writes as a QR picture.
 * device() merges a row's changes into good settings, FiscalContract drives the operations, and
 * invoiceFields() reads the picture back and splits its bytes into text fields. The tests share
 * one picture path in the temporary folder, so a picture stays there until something replaces or
 * removes it.
 */
#include "fiscalcontract.h"
#include "fulldisk.h"
#include "printservice.h"

#include <memory>

using namespace veskfp;

Q_DECLARE_METATYPE(QList<Position>)

static const QString seller = QStringLiteral("مطعم النخيل");

class KsaFiscalTest : public QObject
{
    Q_OBJECT

private slots:
    void writesInvoice_data();
    void writesInvoice();
    void refusesBadSettings_data();
    void refusesBadSettings();
    void succeedsWithoutPicture();

private:
    QString qrFile() const { return m_folder.filePath("zatca.png"); }
    std::unique_ptr<VeskFiscal> device(const QVariantMap &changes) const;
    QStringList invoiceFields() const;

    QTemporaryDir m_folder;
};

/// A null value leaves its setting out.
std::unique_ptr<VeskFiscal> KsaFiscalTest::device(const QVariantMap &changes) const
{
    QVariantMap settings{
        {"type", "KSA"}, {"companyName", seller}, {"vatNum", "300000000000003"}, {"qrFilename", qrFile()}};
    settings.insert(changes);
    // These are the keys with a null value. They are removed after the merge, so that the default
    // under the same key goes too.
    for (const QString &name : changes.keys(QVariant()))
        settings.remove(name);
    return std::unique_ptr<VeskFiscal>(VeskFiscal::create(settings, nullptr));
}

/// As far as the tags count up from 1.
QStringList KsaFiscalTest::invoiceFields() const
{
    QByteArray bytes = QByteArray::fromBase64(codesIn(qrFile()).value(0).toLatin1());
    QStringList fields;
    while (bytes.size() >= 2 && bytes.at(0) == fields.size() + 1) {
        // Read as unsigned, because the longest name takes 255 bytes, which a signed char would
        // turn into -1.
        const int length = quint8(bytes.at(1));
        fields << QString::fromUtf8(bytes.mid(2, length));
        bytes.remove(0, 2 + length);
    }
    // Bytes left over mean a tag out of order or a lone last byte, and then none of the fields
    // count.
    return bytes.isEmpty() ? fields : QStringList();
}

void KsaFiscalTest::writesInvoice_data()
{
    QTest::addColumn<QVariantMap>("settings");
    QTest::addColumn<QList<Position>>("positions");
    QTest::addColumn<QStringList>("sums");

    const auto line = FiscalContract::position;
    Position discounted = FiscalContract::discounted("Rice", 20, 3, 46);
    discounted.tax = FiscalContract::money(15);
    // The lines make 20 + 46 + 3 + 1 = 70, but only tea and rice, 66 together, bear VAT: 66 * 15 /
    // 115 = 8.61 within the price, 66 * 0.15 = 9.90 on top of it.
    const QList<Position> meal{line("Tea", 10, 2, 15), discounted, line("Water", 3, 1, 0), line("Bag", 1, 1, -1)};

    QTest::newRow("VAT in the price") << QVariantMap() << meal << QStringList{"70.00", "8.61"};
    QTest::newRow("VAT on top") << QVariantMap{{"vatIncluded", "no"}} << meal << QStringList{"70.00", "9.90"};
    QTest::newRow("calculated rate") << QVariantMap() << QList<Position>{line("Tea", 23, 1, 115)}
                                     << QStringList{"23.00", "3.00"};
    // 127 letters of two bytes and a dot make 255 bytes, the most that a one-byte length can tell.
    // The sum 0.25 * 0.5 = 0.125 becomes 0.13.
    QTest::newRow("longest name") << QVariantMap{{"companyName", QString(127, seller[0]) + '.'}}
                                  << QList<Position>{line("Nuts", 0.25, 0.5, 15)} << QStringList{"0.13", "0.02"};
}

void KsaFiscalTest::writesInvoice()
{
    QFETCH(QVariantMap, settings);
    QFETCH(QList<Position>, positions);
    QFETCH(QStringList, sums);
    // Three hours ahead of UTC, since POSIX reverses the sign. Local time written as UTC would
    // miss the range checked at the end.
    qputenv("TZ", "<+03>-3");

    const auto fiscal = device(settings);
    QVERIFY(fiscal->valid());
    FiscalContract contract(*fiscal);
    // The invoice tells whole seconds, so its time may lie up to a second before the call.
    const QDateTime before = QDateTime::currentDateTimeUtc().addSecs(-1);
    contract.runsEveryOperation(FiscalContract::sample(positions));
    QCOMPARE(contract.failures(), QByteArrayList{"validateMarkFailed"});
    QCOMPARE(contract.run("fiscalizeReturn"), "fiscalizeReturnSuccess"); // of other goods; it writes no code

    const QStringList fields = invoiceFields();
    // Compared first: without a readable code the list is empty, and the test ends here before
    // fields[0] is touched.
    QCOMPARE(fields.mid(3), sums);
    QCOMPARE(fields[0], settings.value("companyName", seller).toString());
    QCOMPARE(fields[1], "300000000000003");
    QDateTime time = QDateTime::fromString(fields[2], "yyyy-MM-dd'T'HH:mm:ss'Z'");
    time.setTimeSpec(Qt::UTC);
    QVERIFY(before <= time && time <= QDateTime::currentDateTimeUtc());
}

void KsaFiscalTest::refusesBadSettings_data()
{
    QTest::addColumn<QVariantMap>("settings");

    QTest::newRow("no name") << QVariantMap{{"companyName", QVariant()}};
    QTest::newRow("comma without quotes") << QVariantMap{{"companyName", QStringList{"Foods", "Ltd"}}};
    QTest::newRow("256 bytes in 128 letters") << QVariantMap{{"companyName", QString(128, seller[0])}};
    QTest::newRow("empty number") << QVariantMap{{"vatNum", ""}};
    QTest::newRow("empty file name") << QVariantMap{{"qrFilename", ""}};
}

void KsaFiscalTest::refusesBadSettings()
{
    QFETCH(QVariantMap, settings);
    QVERIFY(!device(settings)->valid());
}

void KsaFiscalTest::succeedsWithoutPicture()
{
    const auto fiscal = device({});
    FiscalContract contract(*fiscal);
    QCOMPARE(contract.run("fiscalize"), "fiscalizeSuccess");
    QVERIFY(QFile::exists(qrFile()));

    // Comes after a good run, so that there is an old picture whose removal can be checked.
    const FullDisk fullDisk;
    QTest::ignoreMessage(QtCriticalMsg, "Image not saved");
    QCOMPARE(contract.run("fiscalize"), "fiscalizeSuccess");
    QVERIFY(!QFile::exists(qrFile())); // neither a cut one nor the last guest's
}

QTEST_GUILESS_MAIN(KsaFiscalTest)

#include "ksafiscaltest.moc"
