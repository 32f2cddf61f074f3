/*
 * Checks which of two devices a FiscalScheduler names for a given moment, and which schedules it
 * refuses. Both tests run over tables: choosesDevice() builds a valid scheduler for each row and
 * asks it about a fixed time, while refusesBadSchedule() expects exactly one critical message and
 * an invalid scheduler. No row depends on the clock.
 */
#include "fiscalscheduler.h"

#include <QTest>

class FiscalSchedulerTest : public QObject
{
    Q_OBJECT

private slots:
    void choosesDevice_data();
    void choosesDevice();
    void refusesBadSchedule_data();
    void refusesBadSchedule();
};

// The order counts: the first device works inside the scheduled ranges, the second outside them.
static const QStringList two{"kitchen", "bar"};

void FiscalSchedulerTest::choosesDevice_data()
{
    QTest::addColumn<QVariantMap>("schedule");
    QTest::addColumn<QString>("now");
    QTest::addColumn<QString>("device");

    // Without a mode the same range holds every day. Both ends belong to the second device: at
    // 10:00:00.000 it is still "bar", and one millisecond later "kitchen".
    const QVariantMap daily{{"firstStart", "10:00"}, {"firstEnd", "22:00"}};
    QTest::newRow("at the start") << daily << "2024-05-01T10:00:00.000"
                                  << "bar";
    QTest::newRow("after the start") << daily << "2024-05-01T10:00:00.001"
                                     << "kitchen";
    QTest::newRow("before the end") << daily << "2024-05-01T21:59:59.999"
                                    << "kitchen";
    QTest::newRow("at the end") << daily << "2024-05-01T22:00:00.000"
                                << "bar";

    // A day may have a list of ranges or a single text, and the words before Sunday's range do not
    // matter. Monday's empty list is a setting of its own and does not fall back to the default.
    const QVariantMap week{{"mode", "DaysOfWeek"},
                           {"default", QStringList{"9:00-12:00", "12:00-18:00"}},
                           {"sun", "from 10:00-12:00"},
                           {"mon", QStringList()}};
    // 4 May 2024 is a Saturday, which has no entry here, so the default ranges apply.
    QTest::newRow("default day") << week << "2024-05-04T17:00:00"
                                 << "kitchen";
    // 12:00 ends one range and starts the next, and as neither includes its ends, the second
    // device has that instant.
    QTest::newRow("where two ranges meet") << week << "2024-05-04T12:00:00"
                                           << "bar";
    QTest::newRow("Sunday inside") << week << "2024-05-05T11:00:00"
                                   << "kitchen";
    // 17:00 lies within the default 12:00-18:00, so "bar" shows that Sunday's range replaces the
    // default and is not added to it.
    QTest::newRow("Sunday outside") << week << "2024-05-05T17:00:00"
                                    << "bar";
    // 11:00 would be inside the default 9:00-12:00. The empty list leaves Monday entirely to the
    // second device.
    QTest::newRow("day without ranges") << week << "2024-05-06T11:00:00"
                                        << "bar";

    QTest::newRow("always the first") << QVariantMap{{"mode", "OneDevice"}} << "2024-05-06T03:00:00"
                                      << "kitchen";
}

void FiscalSchedulerTest::choosesDevice()
{
    QFETCH(QVariantMap, schedule);
    QFETCH(QString, now);

    const FiscalScheduler scheduler({two, schedule}, nullptr);
    QVERIFY(scheduler.isValid());
    // This format reads the rows with milliseconds as well as those without.
    QTEST(scheduler.activeDevice(QDateTime::fromString(now, Qt::ISODateWithMs)), "device");
}

void FiscalSchedulerTest::refusesBadSchedule_data()
{
    QTest::addColumn<QStringList>("devices");
    QTest::addColumn<QVariantMap>("schedule");
    QTest::addColumn<QByteArray>("message");

    const auto daily = [](const char *start, const char *end) {
        return QVariantMap{{"firstStart", start}, {"firstEnd", end}};
    };
    // The default is valid, so only Sunday's ranges can be the reason for a refusal.
    const auto sunday = [](const QStringList &ranges) {
        return QVariantMap{{"mode", "DaysOfWeek"}, {"default", "9:00-18:00"}, {"sun", ranges}};
    };
    QTest::newRow("no device") << QStringList() << QVariantMap() << QByteArray("Device names not provided");
    QTest::newRow("three devices") << QStringList{"a", "b", "c"} << QVariantMap()
                                   << QByteArray("More than 2 device names provided");
    QTest::newRow("mode") << two << QVariantMap{{"mode", "default"}} << QByteArray("Unrecognized mode provided");
    // The daily range needs two digits for the hour, while the ranges of DaysOfWeek also take
    // "9:00".
    QTest::newRow("start") << two << daily("9:30", "18:00")
                           << QByteArray("Failed to recognize firstStart time (use hh:mm format)");
    QTest::newRow("end") << two << daily("09:30", "") //
                         << QByteArray("Failed to recognize firstEnd time (use hh:mm format)");
    QTest::newRow("across midnight") << two << daily("22:00", "06:00")
                                     << QByteArray("Invalud time range provided T1 should be less than T2");
    // The second range starts at 12:00, before the first has ended at 13:00.
    QTest::newRow("overlap") << two << sunday({"8:00-13:00", "12:00-16:00"}) << QByteArray("Range overlap found");
    // These two do not overlap, but ranges must be given in ascending order: 8:00 comes before the
    // end of the previous one, which is reported in the same way.
    QTest::newRow("descending") << two << sunday({"12:00-16:00", "8:00-11:00"}) << QByteArray("Range overlap found");
    QTest::newRow("backwards") << two << sunday({"18:00-9:00"})
                               << QByteArray("Invalud time range provided start should be less than end");
    // 24:00 is not a time of day, so a range cannot be written up to midnight like this.
    QTest::newRow("hour 24") << two << sunday({"9:00-24:00"}) << QByteArray("Invalid time provided");
    // A list with an empty text is refused, unlike the empty list that choosesDevice_data() gives
    // to Monday.
    QTest::newRow("empty text") << two << sunday({""}) << QByteArray("Failed to configure ranges for sun");
    // Without a default every day needs its own entry. Monday has one, so Tuesday is the first to
    // be reported.
    QTest::newRow("missing day") << two << QVariantMap{{"mode", "DaysOfWeek"}, {"mon", "9:00-18:00"}}
                                 << QByteArray("Ranges not configured for tue");
}

void FiscalSchedulerTest::refusesBadSchedule()
{
    QFETCH(QStringList, devices);
    QFETCH(QVariantMap, schedule);
    QFETCH(QByteArray, message);

    // The message must match in full, so the rows repeat it exactly as it is logged. If it does
    // not come, the test fails even when the scheduler is invalid.
    QTest::ignoreMessage(QtCriticalMsg, message);
    QVERIFY(!FiscalScheduler({devices, schedule}, nullptr).isValid());
}

QTEST_GUILESS_MAIN(FiscalSchedulerTest)
#include "fiscalschedulertest.moc"
