/*
 * Starts Qt on a 270x480 screen whose output is off, runs the command of the monitor service's
 * unit file and expects the Theme that already exists to follow the new screen size.
 */
#include "theme.h"

#include <QFile>
#include <QGuiApplication>
#include <QProcess>
#include <QScreen>
#include <QTest>

/// The kiosk has started on a screen without a monitor, and then one is switched on.
class LateMonitorTest : public QObject
{
    Q_OBJECT

public:
    static void initMain() { run("xrandr --output screen --off --fb 270x480"); }

private slots:
    void getsPictureInItsSize();

private:
    static int run(const QString &command) { return QProcess::execute("sh", {"-c", command}); }
};

void LateMonitorTest::getsPictureInItsSize()
{
    QFile unit(QFINDTESTDATA("../../data/systemd/zet-monitor.service"));
    QVERIFY(unit.open(QIODevice::ReadOnly));
    const Theme theme;
    QCOMPARE(theme.scaleFactor(), 0.25);

    // Takes everything after the first "ExecStart=", so lines below it would go to the shell too.
    QCOMPARE(run(QString::fromUtf8(unit.readAll()).section("ExecStart=", 1)), 0);

    QTRY_COMPARE(theme.scaleFactor(), 1.0);
    QCOMPARE(theme.fontScaleFactor(), 96 / QGuiApplication::primaryScreen()->logicalDotsPerInch());
}

QTEST_MAIN(LateMonitorTest)
#include "latemonitortest.moc"
