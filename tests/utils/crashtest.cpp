/*
 * Starts its own program a second time as a child that crashes on purpose, then opens the dump
 * left behind with lldb and looks for function names in the back trace. main() chooses the role:
 * with the word "crash", a manner and a folder it sets the dump path and crashes, otherwise it
 * runs the tests. A further test checks which files setDumpPath() leaves in a full folder.
 */
#include "qbreakpadhandler.h"

#include <QDateTime>
#include <QDir>
#include <QProcess>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <QTest>

#include <thread>

// Must stay a frame of its own, since the back trace is searched for its name.
[[gnu::noinline]] static void giveUp()
{
    qFatal("This cannot happen");
}

[[gnu::noinline]] static int descend(int depth)
{
    // The volatile variable and the addition after the call keep the recursion from becoming a
    // loop, which would never use up the stack.
    volatile int level = depth;
    return depth < 0 ? 0 : descend(depth + 1) + level;
}

static void crash(const QByteArray &how)
{
    if (how == "overflow")
        descend(0);
    else if (how == "thread")
        std::thread(giveUp).join();
    else
        giveUp();
}

class CrashTest : public QObject
{
    Q_OBJECT

private slots:
    void leavesADumpWithANamedBackTrace_data();
    void leavesADumpWithANamedBackTrace();
    void keepsTheNewestDumps();
};

void CrashTest::leavesADumpWithANamedBackTrace_data()
{
    QTest::addColumn<QString>("how");
    QTest::addColumn<QString>("backTrace");

    QTest::newRow("fatal message") << "fatal"
                                   << "SIGABRT.*giveUp.*main";
    // The crashed thread has a stack of its own, so main is not expected here.
    QTest::newRow("in another thread") << "thread"
                                       << "SIGABRT.*giveUp";
    // Frame 20 must still have a name. The [^\n]* keeps the match on that frame's line, because
    // the dot also matches line breaks here.
    QTest::newRow("stack overflow") << "overflow"
                                    << "SIGSEGV.*frame #20: [^\n]*descend";
}

void CrashTest::leavesADumpWithANamedBackTrace()
{
    QFETCH(QString, how);
    QFETCH(QString, backTrace);

    const QTemporaryDir folder;
    const QString program = QCoreApplication::applicationFilePath();
    QProcess process;
    process.start(program, {"crash", how, folder.path()});
    QVERIFY(process.waitForFinished(120000));
    QVERIFY(process.exitStatus() == QProcess::CrashExit || process.exitCode() != 0);
    const QStringList dumps = QDir(folder.path()).entryList({"*.dmp"});
    QCOMPARE(dumps.size(), 1);

    QProcess debugger;
    // -b ends lldb after its commands, -x skips the user's own lldb settings, and 30 frames are
    // enough to include frame 20.
    debugger.start("lldb", {"-b", "-x", program, "-c", folder.filePath(dumps.first()), "-o", "bt 30"});
    QVERIFY(debugger.waitForFinished(120000));
    const QString output = debugger.readAllStandardOutput();
    QVERIFY2(output.contains(QRegularExpression(backTrace, QRegularExpression::DotMatchesEverythingOption)),
             qPrintable(output));
}

void CrashTest::keepsTheNewestDumps()
{
    const QTemporaryDir folder;
    QStringList names{"my.dmp", "visualconfig.json"};
    // Twelve dumps, from 20260110_000000_1990 to 20260121_000000_1979: the last number falls while
    // the date rises, so sorting by it would keep the wrong ones.
    for (int day = 10; day < 22; ++day)
        names.append(QString("202601%1_000000_%2.dmp").arg(day).arg(2000 - day));
    for (int i = 0; i < names.size(); ++i) {
        QFile file(folder.filePath(names[i]));
        QVERIFY(file.open(QIODevice::WriteOnly));
        // Each file is a day newer than the one before, so the listing below, oldest first, has
        // the order of names.
        QVERIFY(file.setFileTime(QDateTime::currentDateTime().addDays(i), QFile::FileModificationTime));
    }
    QBreakpadHandler::setDumpPath(folder.path());
    // The dumps of the 10th and 11th must go, which leaves ten. The second call uses index 2 again
    // because the first moved the list up. The two other files stay although they are the oldest.
    names.removeAt(2);
    names.removeAt(2);
    QCOMPARE(QDir(folder.path()).entryList(QDir::Files, QDir::Time | QDir::Reversed), names);
}

int main(int argc, char *argv[])
{
    const QCoreApplication application(argc, argv);
    if (argc == 4 && qstrcmp(argv[1], "crash") == 0) {
        QBreakpadHandler::setDumpPath(argv[3]);
        crash(argv[2]);
        // Reached only if nothing crashed; the exit code 0 then fails the test in the parent.
        return 0;
    }
    CrashTest test;
    return QTest::qExec(&test, argc, argv);
}

#include "crashtest.moc"
