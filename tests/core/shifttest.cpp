/*
 * Drives a kiosk with scripted devices and a scripted back office through stories told as words,
 * and checks that afterwards it sells on a shift no older than the last news that ended one. A Run
 * is built from a World, takes its steps through perform(), is brought to rest by endWell() and
 * then judged by fault(). A restart turns the Run back into a World and builds the next Run from
 * that, so that shifts and the note outlive it. One test follows fixed stories with exact counts,
 * the other random walks that a seed makes repeatable.
 */
#include "counter.h"
#include "fulldisk.h"

#include <QRandomGenerator>
#include <QSqlQuery>

using veskfp::DeviceStatus;
using veskfp::ShiftState;

/// The kiosk's cash shift against those of the back office and of the registrar. Whatever fails, and in whatever order:
/// as soon as all is well, the kiosk sells on the back office's present shift.
class ShiftTest : public QObject
{
    Q_OBJECT

private slots:
    void followsBackOffice_data();
    void followsBackOffice();
    void findsItsWayThroughAnyTrouble_data();
    void findsItsWayThroughAnyTrouble();
};

/// What there is besides the running program.
struct World {
    QVariantMap settings = {};
    QList<ShiftState> registrarShifts = {};
    bool isServerShiftOpen = true;
    bool isShiftOver = false; ///< the kiosk has heard that the registrar's has to end, and has not come to it
    bool hasNote = false; ///< the kiosk has written that down
};

/// A kiosk from one start to the next, with the news of the back office as they reach it.
class Run : public QObject
{
public:
    explicit Run(const World &world);
    World world();

    /// A name in capitals waits for that state of the kiosk. False when a step waits in vain.
    [[nodiscard]] bool perform(const QString &step);
    /// Ends all trouble and the guest's visit, and opens the back office's shift.
    [[nodiscard]] bool endWell();
    /// What is wrong when all is well; null when nothing is.
    const char *fault();
    /// What the back office was told of shifts that failed.
    QStringList complaints() const { return kiosk.messages().filter("Failed to"); }

    Counter kiosk;

private:
    QString noteFile() const { return kiosk.folder.filePath("shiftToBeClosed"); }
    bool isShiftOver();
    void lockOrders();
    void setServerShift(bool isOpen);
    void onServerShift(bool isOpen);
    void onReopenShift();

    const QVariantMap m_settings;
    std::optional<FullDisk> m_fullDisk;
    QSqlDatabase m_otherProgram;
    int m_newsCount = 0;
    // -1 while no shift has had to end; 0 after a restart with one still to end, so that each
    // document of this run counts.
    int m_formerDocuments; ///< how many the registrar had made when its shift had to end
    int m_unanswered = 0; ///< calls of "ReopenShift"
    bool m_hasAnsweredNobody = false;
};

// What the last kiosk left is in place before the machine starts: the note before core() is
// called, the shifts after it, as the registrars are children of the core. The connections come
// before the start too, so that the news of the first login is counted.
Run::Run(const World &world)
    : kiosk(world.settings)
    , m_settings(world.settings)
    , m_formerDocuments(world.isShiftOver ? 0 : -1)
{
    kiosk.backOffice.answers.isShiftOpen = world.isServerShiftOpen;
    QFile note(noteFile());
    if (world.hasNote && !note.open(QIODevice::WriteOnly))
        qFatal("No room for the note");
    kiosk.core();
    for (int i = 0; i < world.registrarShifts.size(); ++i)
        kiosk.registrar(i).shift = world.registrarShifts[i];

    const auto *link = kiosk.core().findChild<IikoConnector *>();
    connect(link, &IikoConnector::onAuthorized, this, &Run::onServerShift);
    connect(link, &IikoConnector::onRpcCafeSessionChanged, this, &Run::onServerShift);
    connect(link, &IikoConnector::onReopenShift, this, &Run::onReopenShift);
    // One reopening answers all calls so far: after two calls std::exchange gives 2 and leaves 0.
    // A further reopening then finds 0 and sets the flag for good.
    connect(&kiosk.machine, &DieMaschine::sessionReopened, this,
            [this] { m_hasAnsweredNobody |= std::exchange(m_unanswered, 0) == 0; });
    kiosk.machine.start();
    kiosk.loyaltyMachine.start();
}

World Run::world()
{
    QList<ShiftState> shifts;
    for (const auto *registrar : kiosk.core().findChildren<ScriptedRegistrar *>())
        shifts << registrar->shift;
    return {m_settings, shifts, kiosk.backOffice.answers.isShiftOpen, isShiftOver(), QFile::exists(noteFile())};
}

// Looks for an opening registered since the mark. With a mark of 5, the documents from index 5 on
// count, and an opening that was not registered is passed over. A mark of -1 reads from 0, but
// then the result is false whatever is found.
bool Run::isShiftOver()
{
    const auto documents = kiosk.registrar().documents.mid(qMax(m_formerDocuments, 0));
    return m_formerDocuments >= 0 && std::none_of(documents.begin(), documents.end(), [](const auto &document) {
               return document.operation == Operations::ShiftOpen && document.isRegistered;
           });
}

// Hears both logins and changes. A closed shift moves the mark to the present end of the
// documents, so earlier openings no longer count; an open one leaves the mark alone, as the
// closing may still have to be made up for.
void Run::onServerShift(bool isOpen)
{
    ++m_newsCount;
    if (!isOpen)
        m_formerDocuments = kiosk.registrar().documents.size();
}

// The mark moves only while the kiosk has a session open; without one there is none to end, yet
// the call still awaits its answer.
void Run::onReopenShift()
{
    ++m_newsCount;
    ++m_unanswered;
    if (kiosk.machine.model()->sessionOpen())
        m_formerDocuments = kiosk.registrar().documents.size();
}

void Run::lockOrders()
{
    QSqlDatabase store = QSqlDatabase::database();
    // Takes effect with the open() that follows, and the clone inherits it. At 1 ms, a statement
    // that meets the lock fails almost at once.
    store.setConnectOptions("QSQLITE_BUSY_TIMEOUT=1");
    if (!store.open())
        qFatal("No store");
    m_otherProgram = QSqlDatabase::cloneDatabase(store, "other");
    if (m_otherProgram.open())
        QSqlQuery(m_otherProgram).exec("BEGIN EXCLUSIVE");
}

void Run::setServerShift(bool isOpen)
{
    // Changed before the call, so that a kiosk whose link is down learns the same from its next
    // login.
    kiosk.backOffice.answers.isShiftOpen = isOpen;
    kiosk.backOffice.call("CafeSessionChanged", QJsonObject{{"state", isOpen ? "opening" : "closing"}});
}

bool Run::perform(const QString &step)
{
    ScriptedRegistrar &registrar = kiosk.registrar();
    if (step == step.toUpper())
        return kiosk.waitFor(step);
    // The count is taken as the step begins, so news counted earlier does not do. After "link
    // lost", the next login is the news.
    if (step == "heard")
        return kiosk.waitUntil([this, count = m_newsCount] { return m_newsCount > count; });
    // Three more documents, registered or not: from 4 it waits for 7.
    if (step == "tries")
        return kiosk.waitUntil(
            [&, count = registrar.documents.size()] { return registrar.documents.size() > count + 2; });

    if (step == "closing" || step == "opening")
        setServerShift(step == "opening");
    else if (step == "reopen")
        kiosk.backOffice.call("ReopenShift");
    else if (step == "link lost")
        kiosk.backOffice.dropLink();
    else if (step == "no paper")
        registrar.status = registrar.statusAfterFailure = DeviceStatus::OutOfPaper;
    else if (step == "paper")
        registrar.status = registrar.statusAfterFailure = {};
    else if (step == "opens not")
        registrar.refusals << Operations::ShiftOpen;
    else if (step == "closes not")
        registrar.refusals << Operations::ShiftClose;
    else if (step == "works")
        registrar.refusals.clear();
    else if (step == "full disk")
        m_fullDisk.emplace();
    else if (step == "room on disk")
        m_fullDisk.reset();
    else if (step == "locked orders")
        lockOrders();
    else if (step == "free orders")
        m_otherProgram.close();
    else if (step == "slow printer")
        registrar.holds = true;
    else if (step == "quick printer")
        registrar.release();
    else if (step == "no terminal" || step == "terminal")
        kiosk.terminal().isConnected = step == "terminal";
    else if (step == "guest comes")
        kiosk.machine.submitEvent("START");
    else if (step == "guest goes on")
        kiosk.machine.toPaymentPhase();
    else if (step == "guest leaves")
        kiosk.machine.submitEvent(kiosk.machine.isActive("MENU_BROWSING") ? "TO_IDLE" : "TO_HOMEPAGE");
    else
        qFatal("No step %s", qUtf8Printable(step));
    return true;
}

bool Run::endWell()
{
    for (const char *step : {"paper", "works", "terminal", "quick printer", "room on disk", "free orders"}) {
        if (!perform(step))
            return false;
    }
    if (!kiosk.backOffice.answers.isShiftOpen)
        setServerShift(true);

    bool hasHeardAll = false;
    // Ends the connection when the function returns, as the lambda refers to a local variable.
    const QObject listener;
    connect(kiosk.core().findChild<IikoConnector *>(), &IikoConnector::onUnblockTerminal, &listener,
            [&](DisabledReason reason) { hasHeardAll |= reason == BlockedFromPos; });
    kiosk.backOffice.call("UnblockTerminal"); // travels behind all the news
    // The rest is awaited only after the last news, or a kiosk at rest with a message still on its
    // way would pass. The second condition also acts each time it is asked: it moves the guest on
    // from the loyalty state and sends him away, until the kiosk is ready and no "ReopenShift" is
    // unanswered.
    return kiosk.waitUntil([&] { return hasHeardAll; }) && kiosk.waitUntil([this] {
        if (kiosk.machine.isActive("LOYALTY_STATE"))
            kiosk.machine.toPaymentPhase();
        return perform("guest leaves") && kiosk.isReadyForGuest() && m_unanswered == 0;
    });
}

// Meant for after endWell(). The shift is looked at before the purchase, so that an opening during
// the sale cannot hide an old one.
const char *Run::fault()
{
    if (isShiftOver())
        return "the kiosk sells on an old shift";
    if (m_hasAnsweredNobody)
        return "the kiosk has answered what nobody asked";
    return kiosk.buyByCard() ? nullptr : "the kiosk does not sell";
}

static void restart(std::unique_ptr<Run> &run)
{
    // Taken while the old Run still lives. Without the reset() below, make_unique would build the
    // new kiosk before the assignment destroys the old.
    const World world = run->world();
    run.reset(); // there can be only one
    run = std::make_unique<Run>(world);
}

// Openings, closings and complaints are those of the last kiosk in the story. A night without a
// restart thus has 2 openings, the one at the start among them, and 1 closing; with a restart
// before the closing succeeds it has 1 and 1.
void ShiftTest::followsBackOffice_data()
{
    QTest::addColumn<QString>("steps");
    QTest::addColumn<QStringList>("complaints");
    QTest::addColumn<int>("openings");
    QTest::addColumn<int>("closings");

    QTest::newRow("the opening is refused")
        << "opens not, tries, works" << QStringList{"Failed to open shift"} << 1 << 0;
    QTest::newRow("the closing is refused at night")
        << "IDLE, closes not, closing, heard, DISABLED, tries, works, opening" << QStringList{"Failed to close shift"}
        << 2 << 1;
    QTest::newRow("the closing is refused until the morning")
        << "IDLE, closes not, closing, heard, DISABLED, tries, opening, heard, tries, works"
        << QStringList{"Failed to close shift"} << 2 << 1;
    QTest::newRow("restarted before the closing succeeds")
        << "IDLE, closes not, closing, heard, DISABLED, tries, opening, restart" << QStringList() << 1 << 1;
    QTest::newRow("restarted on a full disk")
        << "IDLE, full disk, closes not, closing, heard, DISABLED, tries, opening, restart" << QStringList() << 1 << 1;
    // Without paper the first shift never opens, so the night has nothing to close and the morning
    // brings the one opening.
    QTest::newRow("no paper over night") << "no paper, CHECKS_DELAY, closing, heard, DISABLED, opening, heard, paper"
                                         << QStringList() << 1 << 0;
    QTest::newRow("over night during a visit") << "IDLE, guest comes, guest goes on, guest goes on, PAYMENT_SELECTION, "
                                                  "closing, heard, opening, heard, guest leaves"
                                               << QStringList() << 2 << 1;
    // The second "heard" is the login after the loss, with an open shift; it must not make the
    // kiosk forget the reopening.
    QTest::newRow("reopened after a visit with a lost link")
        << "IDLE, guest comes, guest goes on, guest goes on, PAYMENT_SELECTION, reopen, heard, link lost, heard, "
           "guest leaves"
        << QStringList() << 2 << 1;
    QTest::newRow("the reopening fails at first")
        << "IDLE, closes not, reopen, heard, tries, works"
        << QStringList{"Failed to reopen shift", "Failed to close shift"} << 2 << 1;
}

void ShiftTest::followsBackOffice()
{
    QFETCH(QString, steps);
    auto run = std::make_unique<Run>(World());
    for (const QString &step : steps.split(", ")) {
        // Not a step of perform(), as it destroys the Run that would perform it.
        if (step == "restart")
            restart(run);
        else
            QVERIFY2(run->perform(step), qPrintable(step));
    }
    QVERIFY(run->endWell());
    // Counted before fault(), which buys something, and after endWell(), as a story may stop
    // before its last opening.
    QTEST(run->kiosk.registrar().registered(Operations::ShiftOpen).size(), "openings");
    QTEST(run->kiosk.registrar().registered(Operations::ShiftClose).size(), "closings");
    const char *fault = run->fault();
    QVERIFY2(!fault, fault);
    QTEST(run->complaints(), "complaints");
}

void ShiftTest::findsItsWayThroughAnyTrouble_data()
{
    QTest::addColumn<int>("seed");
    // Text that is no number gives 0 and thus no rows. A row bears its seed, so that a failed walk
    // can be run again alone.
    for (int seed = 0; seed < qEnvironmentVariable("ZET_WALKS", "20").toInt(); ++seed)
        QTest::addRow("%d", seed) << seed;
}

void ShiftTest::findsItsWayThroughAnyTrouble()
{
    QFETCH(int, seed);
    // Names that come twice are drawn twice as often, 2 times in 26. None of them waits, since in
    // a random order a wait might be in vain.
    const QStringList steps{
        "closing",     "opening",       "reopen",        "closing",       "opening",      "reopen",        "link lost",
        "no paper",    "paper",         "opens not",     "closes not",    "works",        "no terminal",   "terminal",
        "guest comes", "guest goes on", "guest goes on", "guest leaves",  "slow printer", "quick printer", "restart",
        "full disk",   "room on disk",  "locked orders", "locked orders", "free orders"};
    QRandomGenerator random(seed);
    // The trouble is always with the first of two registrars, so that they may come to differ.
    const QVariantMap settings
        = seed % 2 ? QVariantMap{{"FP2/type", "Scripted"}, {"FiscalSchedule/mode", "OneDevice"}} : QVariantMap();
    auto run = std::make_unique<Run>(World{.settings = settings});
    QStringList story;
    for (int count = 0; count < 15; ++count) {
        story << steps.at(random.bounded(steps.size()));
        if (story.last() == "restart")
            restart(run);
        else
            QVERIFY(run->perform(story.last()));
        // From 0 to 27, and 0 in about a third of the cases, so that some steps follow each other
        // without a pause.
        int turns = random.bounded(4) * random.bounded(10);
        QVERIFY(run->kiosk.waitUntil([&turns] { return turns-- <= 0; }));
    }

    QVERIFY2(run->endWell(), qPrintable(story.join(", ")));
    if (const char *fault = run->fault())
        QFAIL(qPrintable(QString("%1: %2").arg(fault, story.join(", "))));
    // Told once for each piece of news or new trouble, not with each try.
    QVERIFY2(run->complaints().size() <= 2 * story.size(), qPrintable(story.join(", ")));
}

QTEST_GUILESS_MAIN(ShiftTest)
#include "shifttest.moc"
