#include "guest.h"

#include <QQuickWindow>
#include <QRandomGenerator>
#include <QtTest>

#include <optional>

static const int patience = 30000; // for a machine that runs many tests at once
static const int longestMove = 600; // is skipped in one step, since each frame is drawn without a graphics card

AnimationClock::AnimationClock()
{
    m_ticks.setInterval(50);
    connect(&m_ticks, &QTimer::timeout, this, &AnimationClock::advance);
    m_time.start();
    install();
}

void AnimationClock::skip(int milliseconds)
{
    if (!isRunning())
        return;
    m_skipped += milliseconds;
    advance();
}

void AnimationClock::hold(bool isHeld)
{
    m_skipped = elapsed();
    m_time.start();
    m_isHeld = isHeld;
}

void AnimationClock::start()
{
    m_skipped = 0;
    m_time.start();
    m_ticks.start();
    QAnimationDriver::start();
}

void AnimationClock::stop()
{
    m_ticks.stop();
    QAnimationDriver::stop();
}

static bool isShown(const QQuickItem *item)
{
    return item->isVisible() && item->opacity() > 0;
}

/// By the tree of items, since `findChildren()` misses the delegates of views.
static void collect(QQuickItem *parent, QList<QQuickItem *> &items)
{
    const QList<QQuickItem *> children = parent->childItems();
    for (QQuickItem *child : children) {
        if (isShown(child)) {
            items.append(child);
            collect(child, items);
        }
    }
}

static QList<QQuickItem *> shownWithin(QQuickItem *parent)
{
    QList<QQuickItem *> items;
    collect(parent, items);
    return items;
}

static QString textOf(const QQuickItem *item)
{
    static const QRegularExpression lineBreak(QStringLiteral("<br>"));
    static const QRegularExpression tag(QStringLiteral("</?[biu]>"));
    if (!item->inherits("QQuickText"))
        return {};
    QString text = item->property("text").toString();
    if (item->property("textFormat").toInt() != Qt::PlainText)
        text.replace(lineBreak, QStringLiteral(" ")).remove(tag);
    return text.simplified();
}

static bool isCalled(const QQuickItem *item, const QString &name)
{
    if (!name.contains('*'))
        return item->objectName() == name || textOf(item) == name;
    const QRegExp pattern(name, Qt::CaseSensitive, QRegExp::Wildcard);
    return pattern.exactMatch(item->objectName()) || pattern.exactMatch(textOf(item));
}

static bool matches(QQuickItem *item, const QString &step)
{
    if (isCalled(item, step))
        return true;
    if (!step.contains(':') || item->objectName() != step.section(':', 0, 0))
        return false;
    const QList<QQuickItem *> content = shownWithin(item);
    return std::any_of(content.begin(), content.end(),
                       [&](QQuickItem *part) { return isCalled(part, step.section(':', 1)); });
}

static QPointF middleOf(const QQuickItem *item)
{
    return item->mapToScene({item->width() / 2, item->height() / 2});
}

static bool takesTouches(const QQuickItem *item)
{
    // A text listens for its links only, and the window's overlay for a drag that opens a drawer.
    return item->isEnabled() && item->acceptedMouseButtons() != Qt::NoButton && !item->inherits("QQuickText")
        && !item->inherits("QQuickOverlay");
}

static QQuickItem *receiverAt(QQuickItem *item, const QPointF &position)
{
    const bool isInside = item->contains(item->mapFromScene(position));
    if (!item->isVisible() || (item->clip() && !isInside))
        return nullptr;
    QList<QQuickItem *> children = item->childItems();
    std::stable_sort(children.begin(), children.end(), [](QQuickItem *a, QQuickItem *b) { return a->z() < b->z(); });
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (QQuickItem *receiver = receiverAt(*child, position))
            return receiver;
    }
    return isInside && takesTouches(item) ? item : nullptr;
}

/// Also in hidden items, whose pictures others draw.
static bool isLoading(const QQuickItem *item)
{
    const QList<QQuickItem *> children = item->childItems();
    return (item->inherits("QQuickImage") && item->property("status").toInt() == 2 /* Image.Loading */)
        || std::any_of(children.begin(), children.end(), isLoading);
}

/// Brings the item to the middle of each view around it that a finger can move.
static void scrollTo(QQuickItem *item)
{
    for (QQuickItem *view = item->parentItem(); view; view = view->parentItem()) {
        if (!view->inherits("QQuickFlickable") || !view->property("interactive").toBool())
            continue;
        const auto number = [view](const QByteArray &name) { return view->property(name).toReal(); };
        const auto scroll = [&](const QByteArray &axis, qreal offset, qreal lowest, qreal length) {
            if (length > 0)
                view->setProperty("content" + axis, qBound(lowest, number("content" + axis) + offset, lowest + length));
        };
        const QPointF offset = view->mapFromScene(middleOf(item)) - QPointF(view->width(), view->height()) / 2;
        scroll("X", offset.x(), number("originX") - number("leftMargin"),
               number("contentWidth") + number("leftMargin") + number("rightMargin") - view->width());
        scroll("Y", offset.y(), number("originY") - number("topMargin"),
               number("contentHeight") + number("topMargin") + number("bottomMargin") - view->height());
    }
}

Guest::Guest(QQuickWindow *window)
    : m_window(window)
    , m_finger([] {
        static QTouchDevice *const device = QTest::createTouchDevice();
        return device;
    }())
{
}

QList<QQuickItem *> Guest::findAll(const QString &path) const
{
    QList<QQuickItem *> found{m_window->contentItem()};
    const QStringList steps = path.split('/');
    for (const QString &step : steps) {
        const QList<QQuickItem *> parents = std::exchange(found, {});
        for (QQuickItem *parent : parents) {
            const QList<QQuickItem *> items = shownWithin(parent);
            std::copy_if(items.begin(), items.end(), std::back_inserter(found),
                         [&](QQuickItem *item) { return matches(item, step); });
        }
    }
    return found;
}

QStringList Guest::texts() const
{
    QStringList texts;
    const QList<QQuickItem *> items = shownWithin(m_window->contentItem());
    for (const QQuickItem *item : items)
        texts.append(textOf(item));
    texts.removeAll({});
    return texts;
}

bool Guest::canTouch(QQuickItem *item) const
{
    if (!item->isEnabled() || !m_window->contentItem()->contains(middleOf(item)))
        return false;
    QQuickItem *receiver = receiverAt(m_window->contentItem(), middleOf(item));
    if (!receiver)
        return false;
    // A touch area may also lie beside what it serves. One as large as the window is a shade over it.
    const bool isShade = receiver->width() * receiver->height() >= m_window->width() * m_window->height();
    const bool isBeside
        = receiver->inherits("QQuickMouseArea") && !isShade && receiver->parentItem()->isAncestorOf(item);
    const bool isAround = receiver->isAncestorOf(item)
        && (receiver->inherits("QQuickAbstractButton") || receiver->inherits("QQuickMouseArea"));
    return receiver == item || item->isAncestorOf(receiver) || isAround || isBeside;
}

bool Guest::isMoving() const
{
    const QList<QQuickItem *> items = shownWithin(m_window->contentItem());
    return std::any_of(items.begin(), items.end(), [](const QQuickItem *item) {
        return item->property(item->inherits("QQuickStackView") ? "busy" : "moving").toBool();
    });
}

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
        if (isMoving())
            m_clock.skip(longestMove);
        QTest::qWait(20);
    }
}

QPointF Guest::aimAt(const QString &path, const Place &place)
{
    std::optional<QPointF> position;
    const auto standsReady = [&] {
        const std::optional<QPointF> former = std::exchange(position, std::nullopt);
        if (isMoving())
            return false;
        const QList<QQuickItem *> items = findAll(path);
        const auto item = std::find_if(items.begin(), items.end(), [this](QQuickItem *item) { return canTouch(item); });
        if (item == items.end()) {
            if (!items.isEmpty() && items.first()->isEnabled())
                scrollTo(items.first());
            return false;
        }
        position = middleOf(*item);
        if (position == former)
            return true;
        // Whatever still moves it does so now, and layouts take their places for the next frame.
        m_clock.skip(longestMove);
        QSignalSpy frame(m_window, &QQuickWindow::frameSwapped);
        m_window->update();
        frame.wait(patience);
        return false;
    };
    waits("\"" + path + "\" to be touchable", standsReady, place);
    return position.value_or(QPointF());
}

void Guest::tap(const QString &path, const Place &place)
{
    const QPointF position = aimAt(path, place);
    if (!QTest::currentTestFailed())
        touch(position);
}

void Guest::tapTwice(const QString &path, int milliseconds, const Place &place)
{
    const QPointF position = aimAt(path, place);
    if (QTest::currentTestFailed())
        return;
    m_clock.hold(true);
    touch(position);
    lingers(milliseconds);
    touch(position);
    m_clock.hold(false);
}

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
    // No time passes in between, so that a busy machine cannot make a long press of it.
    QTest::touchEvent(m_window, m_finger, false).press(0, position.toPoint()).commit(false);
    QTest::touchEvent(m_window, m_finger, false).release(0, position.toPoint()).commit(false);
    QCoreApplication::processEvents();
}

void Guest::tapAnything(QRandomGenerator &random)
{
    // One of three kinds first: otherwise a keyboard would get nearly all touches, and hardly any guest would pay.
    QVector<QPointF> keys;
    QVector<QPointF> waysOn;
    QVector<QPointF> others;
    const QList<QQuickItem *> items = shownWithin(m_window->contentItem());
    for (QQuickItem *item : items) {
        if (!(item->inherits("QQuickAbstractButton") || item->inherits("QQuickMouseArea")) || !canTouch(item))
            continue;
        const bool isKey = item->parentItem()->objectName().startsWith("key_");
        (isKey ? keys : item->objectName() == "nextButton" ? waysOn : others).append(middleOf(item));
    }
    QVector<QVector<QPointF>> kinds{keys, waysOn, others};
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
    for (const QChar character : code)
        QTest::sendKeyEvent(QTest::Click, m_window, Qt::Key_A, QString(character), Qt::NoModifier);
    QTest::keyClick(m_window, Qt::Key_Return);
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
    waits(QStringLiteral("the pictures"), [this] { return !isLoading(m_window->contentItem()); });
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
    parts.removeAll({});
    QDir().mkpath(folder);
    m_window->grabWindow().save(folder + '/' + parts.join('-').replace(' ', '_') + ".png", "PNG", 80);
}
