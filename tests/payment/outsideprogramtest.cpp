/*
 * Runs OutsideProgram on shell scripts and checks that its time limit stops a program together
 * with its children, and that an unusable limit does not stop a run that should finish.
 */
#include "common/outsideprogram.h"
#include "programpeers.h"

#include <QTest>
#include <QThread>

class OutsideProgramTest : public QObject
{
    Q_OBJECT

private slots:
    void stopsAllThatOutlivesTheLimit_data();
    void stopsAllThatOutlivesTheLimit();
    void takesNoNonsenseForALimit_data();
    void takesNoNonsenseForALimit();
};

static bool isRunning(const QByteArray &pid)
{
    QFile status("/proc/" + pid + "/stat");
    // A killed process stays in /proc as a zombie until its parent collects it. The state follows
    // the name in brackets, so ") Z " counts as ended.
    return status.open(QIODevice::ReadOnly) && !status.readAll().contains(") Z ");
}

void OutsideProgramTest::stopsAllThatOutlivesTheLimit_data()
{
    QTest::addColumn<QByteArray>("script");

    QTest::newRow("waits") << QByteArray("wait");
    QTest::newRow("will not end") << QByteArray("trap '' TERM; sleep 300");
    // The endless output, together with the slow slot below, must not keep the time limit from
    // being noticed.
    QTest::newRow("never pauses") << QByteArray("trap '' TERM; yes");
}

void OutsideProgramTest::stopsAllThatOutlivesTheLimit()
{
    QFETCH(QByteArray, script);

    ScriptedProgram peer("program");
    // An ignored TERM stays ignored across exec, so only KILL ends the child. Because exec keeps
    // the process id, $! names the sleep itself.
    peer.setScript(R"((trap '' TERM; exec sleep 300) & echo $! > "$here/child"; )" + script);
    OutsideProgram program(nullptr);
    program.setProgram(peer.filePath("program"));
    connect(&program, &OutsideProgram::printed, this, [] { QThread::msleep(20); }); // a log on a slow disk
    // On a loaded machine one second may be over before the script has begun.
    for (int limit = 1; peer.read("child").isEmpty() && limit < 60; limit *= 2) {
        program.setTimeLimit(limit);
        QCOMPARE(program.run({}), OutsideProgram::End::TimedOut);
    }
    const QByteArray child = peer.read("child").trimmed();
    QVERIFY(!child.isEmpty());
    QTRY_VERIFY_WITH_TIMEOUT(!isRunning(child), 30000);

    peer.setScript("true");
    program.setTimeLimit(60);
    // The earlier timeout must not cling to the object.
    QCOMPARE(program.run({}), OutsideProgram::End::Finished);
}

void OutsideProgramTest::takesNoNonsenseForALimit_data()
{
    QTest::addColumn<QString>("setting");

    QTest::newRow("no number") << "long";
    // 4294967296 is 2 to the power of 32, so its lower 32 bits are all 0.
    QTest::newRow("0 when cut to 32 bits") << "4294967296";
}

void OutsideProgramTest::takesNoNonsenseForALimit()
{
    QFETCH(QString, setting);

    OutsideProgram program(nullptr);
    program.setProgram("sleep");
    program.setTimeLimit(setting);
    QCOMPARE(program.run({"0.1"}), OutsideProgram::End::Finished);
}

QTEST_GUILESS_MAIN(OutsideProgramTest)
#include "outsideprogramtest.moc"
