/*
 * Acts the part of a guest at the window: it finds items by path, waits until they stand still,
 * touches them and checks what is shown. Conditions are polled in waits(), which fails the test at
 * the caller's place when time runs out. After a failure such waits end at once and touches aimed
 * at a path are left out, so a test need not check in between. Pictures go into the folder that
 * ZET_SHOTS names.
 */
#include "guest.h"

#include <QQuickWindow>
#include <QRandomGenerator>
#include <QtTest>

static const int patience = 30000; // for a machine that runs many tests at once
static const int frameTime = 50;

void Guest::waits(const QString &what, const std::function<bool()> &condition, const Place &place)
{
    const QDeadlineTimer deadline(patience);
    while (!QTest::currentTestFailed() && !condition()) {
        if (deadline.hasExpired()) {
            save(QStringLiteral("FAILED"));
            const QString message = "Waited in vain for " + what + ". On the screen: " + texts().join(" | ");
            QTest::qFail(qUtf8Printable(message), place.file_name(), int(place.line()));
            return;
        }
        endMoves();
        QTest::qWait(20);
    }
}

// Touchable means that two looks in a row, with a wait for a frame between them, find the same
// position, so an item that still slides is not touched. The first look never suffices, as there
// is no former position to match. After a failure the result must not be used, so callers check
// currentTestFailed() first.
QPointF Guest::aimAt(const QString &path, const Place &place)
{
    std::optional<QPointF> position;
    const auto standsReady = [&] {
        const std::optional<QPointF> former = std::exchange(position, locate(path));
        if (!position || position == former)
            return position.has_value();
        QSignalSpy frame(m_window, &QQuickWindow::frameSwapped);
        settle();
        frame.wait(patience);
        return false;
    };
    waits("\"" + path + "\" to be touchable", standsReady, place);
    return position.value_or(QPointF());
}

void Guest::tap(const QString &path, const Place &place)
{
    if (tapsAgainAfter > 0) {
        tapTwice(path, tapsAgainAfter, place);
        return;
    }
    const QPointF position = aimAt(path, place);
    if (!QTest::currentTestFailed())
        touch(position);
}

void Guest::tapTwice(const QString &path, int milliseconds, const Place &place)
{
    const QPointF position = aimAt(path, place);
    if (QTest::currentTestFailed())
        return;
    // While held, the clock moves only by the steps below, so the gap is exact however slow the
    // machine is: 120 ms pass as 50, 50 and 20.
    m_clock.hold(true);
    touch(position);
    // In frames, so that what comes is there from the moment when it comes.
    for (int passed = 0; passed < milliseconds; passed += frameTime)
        lingers(qMin(frameTime, milliseconds - passed));
    // The position is not looked up again: this touch meets whatever has come to that point by
    // now.
    touch(position);
    m_clock.hold(false);
}

// One finger rests on the second item while another presses and releases the first. The resting
// finger is lifted only after those events have been handled.
void Guest::tapBoth(const QString &first, const QString &second, const Place &place)
{
    const QPoint one = aimAt(first, place).toPoint();
    const QPoint other = aimAt(second, place).toPoint();
    if (QTest::currentTestFailed())
        return;
    QTest::touchEvent(m_window, m_finger, false).press(0, other).commit(false);
    QTest::touchEvent(m_window, m_finger, false).move(0, other).press(1, one).commit(false);
    QTest::touchEvent(m_window, m_finger, false).move(0, other).release(1, one).commit(false);
    QCoreApplication::processEvents();
    QTest::touchEvent(m_window, m_finger, false).release(0, other).commit(false);
    QCoreApplication::processEvents();
}

// The second finger lands while the first is down and both lift in one event, so neither tap ends
// before the other has begun.
void Guest::tapTogether(const QString &first, const QString &second, const Place &place)
{
    const QPoint one = aimAt(first, place).toPoint();
    const QPoint other = aimAt(second, place).toPoint();
    if (QTest::currentTestFailed())
        return;
    QTest::touchEvent(m_window, m_finger, false).press(0, one).commit(false);
    QTest::touchEvent(m_window, m_finger, false).move(0, one).press(1, other).commit(false);
    QTest::touchEvent(m_window, m_finger, false).release(0, one).release(1, other).commit(false);
    QCoreApplication::processEvents();
}

void Guest::type(const QString &path, const QString &text, const Place &place)
{
    for (const QChar character : text)
        tap(path + "/key_" + character, place);
}

void Guest::touch(const QPointF &position)
{
    pressAndRelease(position);
    QCoreApplication::processEvents();
}

void Guest::tapAnything(QRandomGenerator &random)
{
    // One of three kinds first: otherwise a keyboard would get nearly all touches, and hardly any guest would pay.
    QVector<QPointF> keys;
    QVector<QPointF> waysOn;
    QVector<QPointF> others;
    const QList<QQuickItem *> items = shownItems();
    for (QQuickItem *item : items) {
        if (!(item->inherits("QQuickAbstractButton") || item->inherits("QQuickMouseArea")) || !canTouch(item))
            continue;
        const bool isKey = item->parentItem()->objectName().startsWith("key_");
        (isKey ? keys : item->objectName() == "nextButton" ? waysOn : others).append(middleOf(item));
    }
    QVector<QVector<QPointF>> kinds{keys, waysOn, others};
    // Empty kinds must go before the draw, which needs an entry to choose from. With 40 keys, one
    // nextButton and nothing else, the keys together and the button each get half of the aimed
    // touches.
    kinds.removeAll({});
    if (kinds.isEmpty() || random.bounded(20) == 0) {
        touch(QPointF(random.bounded(m_window->width()), random.bounded(m_window->height())));
        return;
    }
    const QVector<QPointF> &kind = kinds[random.bounded(kinds.size())];
    touch(kind[random.bounded(kind.size())]);
}

void Guest::scan(const QString &code)
{
    if (QTest::currentTestFailed())
        return;
    sendScan(code);
    QCoreApplication::processEvents();
}

void Guest::sees(const QString &path, const QString &shot, const Place &place)
{
    waits(
        "\"" + path + "\"", [&] { return find(path) != nullptr; }, place);
    if (!shot.isEmpty())
        shoot(shot);
}

void Guest::seesNo(const QString &path, const Place &place)
{
    waits(
        "\"" + path + "\" to go", [&] { return find(path) == nullptr; }, place);
}

void Guest::lingers(int milliseconds)
{
    // The clock stands while only timers run; an animation keeps it going.
    QVariantAnimation keeper;
    keeper.setStartValue(0);
    keeper.setEndValue(1);
    keeper.setLoopCount(-1);
    keeper.start();
    // skip() does nothing while the clock is not running, so the keeper first gets a turn of the
    // event loop to start it. The second wait handles what the skip made due.
    QTest::qWait(1);
    m_clock.skip(milliseconds);
    QTest::qWait(1);
}

void Guest::shoot(const QString &name)
{
    if (!qEnvironmentVariableIsSet("ZET_SHOTS"))
        return;
    waits(QStringLiteral("the screen to stand still"), [this] { return !isMoving(); });
    if (QTest::currentTestFailed())
        return;
    lingers(longestMove);
    lingers(longestMove); // a button's wave fades only after it has grown
    waits(QStringLiteral("the pictures"), [this] { return !isLoading(); });
    save(name);
    if (inRussian) {
        inRussian([&] {
            lingers(longestMove);
            save(name + "-ru");
        });
    }
}

void Guest::save(const QString &name)
{
    const QString folder = qEnvironmentVariable("ZET_SHOTS");
    if (folder.isEmpty())
        return;
    QStringList parts{QTest::currentTestFunction(), QTest::currentDataTag(), name};
    // A test without data rows has no tag, and the empty part would leave a double dash. A shot
    // "done" in the row "by card" of a test "pays" becomes pays-by_card-done.png.
    parts.removeAll({});
    QDir().mkpath(folder);
    m_window->grabWindow().save(folder + '/' + parts.join('-').replace(' ', '_') + ".png", "PNG", 80);
}
