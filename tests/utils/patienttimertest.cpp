/*
 * Checks that a PatientTimer which fell due while the program was blocked waits again, so that
 * other due events are handled first.
 */
#include "patienttimer.h"

#include <QTest>
#include <QThread>

class PatientTimerTest : public QObject
{
    Q_OBJECT

private slots:
    void waitsAgainAfterAPause();
};

void PatientTimerTest::waitsAgainAfterAPause()
{
    QStringList order;
    PatientTimer patient;
    patient.setSingleShot(true);
    patient.callOnTimeout([&] { order << "patient"; });
    patient.start(100);
    // Also due when the pause ends, but later.
    QTimer::singleShot(200, Qt::PreciseTimer, [&] { order << "answer"; });

    // Blocks past both times, 100 and 200 ms. An ordinary timer would then fire first, being due
    // earlier.
    QThread::msleep(1100);
    QTRY_COMPARE(order, QStringList({"answer", "patient"}));
    QVERIFY(!patient.isActive());
}

QTEST_GUILESS_MAIN(PatientTimerTest)
#include "patienttimertest.moc"
