/*
 * Finds items in a window by path, decides whether a touch would reach them, and sends touches and
 * keys. locate() joins the parts: it gives up while something moves, takes the first match of
 * findAll() that canTouch() accepts, and otherwise scrolls so that a later call can succeed. A
 * caller therefore repeats locate(), lets events run in between, and passes the point to
 * pressAndRelease().
 */
#include "touchscreen.h"

#include <QQuickWindow>
#include <QRegularExpression>
#include <QTest>

static bool isShown(const QQuickItem *item)
{
    // Opacity is not inherited the way visibility is, but collect() does not enter an item that
    // fails here, so the contents of a transparent item are left out as well.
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
    // A line break becomes a space, so that the words on both sides stay apart. In plain text the
    // same characters are content and are kept.
    if (item->property("textFormat").toInt() != Qt::PlainText)
        text.replace(lineBreak, QStringLiteral(" ")).remove(tag);
    return text.simplified();
}

static bool isCalled(const QQuickItem *item, const QString &name)
{
    // Without a star the name is compared as it stands, so that a question mark or brackets in a
    // text keep their plain meaning; in a wildcard pattern they would not.
    if (!name.contains('*'))
        return item->objectName() == name || textOf(item) == name;
    const QRegExp pattern(name, Qt::CaseSensitive, QRegExp::Wildcard);
    return pattern.exactMatch(item->objectName()) || pattern.exactMatch(textOf(item));
}

static bool matches(QQuickItem *item, const QString &step)
{
    // The whole step is tried first, so a text with a colon such as "Others: 2" is found by
    // itself. Otherwise the step is cut at its first colon, and later colons stay in the second
    // part.
    if (isCalled(item, step))
        return true;
    if (!step.contains(':') || item->objectName() != step.section(':', 0, 0))
        return false;
    const QList<QQuickItem *> content = shownWithin(item);
    return std::any_of(content.begin(), content.end(),
                       [&](QQuickItem *part) { return isCalled(part, step.section(':', 1)); });
}

QPointF TouchScreen::middleOf(const QQuickItem *item)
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
    // A child may reach beyond its parent, so a position outside the item ends the search only
    // where the item clips.
    if (!item->isVisible() || (item->clip() && !isInside))
        return nullptr;
    QList<QQuickItem *> children = item->childItems();
    // Siblings with the same z keep their order, and the loop runs backwards, so what is drawn
    // last is asked first.
    std::stable_sort(children.begin(), children.end(), [](QQuickItem *a, QQuickItem *b) { return a->z() < b->z(); });
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (QQuickItem *receiver = receiverAt(*child, position))
            return receiver;
    }
    return isInside && takesTouches(item) ? item : nullptr;
}

/// Also in hidden items, whose pictures others draw.
static bool hasLoadingImage(const QQuickItem *item)
{
    const QList<QQuickItem *> children = item->childItems();
    return (item->inherits("QQuickImage") && item->property("status").toInt() == 2 /* Image.Loading */)
        || std::any_of(children.begin(), children.end(), hasLoadingImage);
}

/// Brings the item to the middle of each view around it that a finger can move.
static void scrollTo(QQuickItem *item)
{
    // From the innermost view outwards: each one is measured after the inner ones have moved, so
    // the item's new position counts.
    for (QQuickItem *view = item->parentItem(); view; view = view->parentItem()) {
        if (!view->inherits("QQuickFlickable") || !view->property("interactive").toBool())
            continue;
        const auto number = [view](const QByteArray &name) { return view->property(name).toReal(); };
        // With a content of 1000 in a view of 400, and no margins or origin, the range is 600: an
        // item whose middle is at 900 asks for 900 - 200 = 700 and gets 600. Content that fits its
        // view is left alone.
        const auto scroll = [&](const QByteArray &axis, qreal offset, qreal lowest, qreal length) {
            if (length > 0)
                view->setProperty("content" + axis, qBound(lowest, number("content" + axis) + offset, lowest + length));
        };
        const QPointF offset
            = view->mapFromScene(TouchScreen::middleOf(item)) - QPointF(view->width(), view->height()) / 2;
        scroll("X", offset.x(), number("originX") - number("leftMargin"),
               number("contentWidth") + number("leftMargin") + number("rightMargin") - view->width());
        scroll("Y", offset.y(), number("originY") - number("topMargin"),
               number("contentHeight") + number("topMargin") + number("bottomMargin") - view->height());
    }
}

TouchScreen::TouchScreen(QQuickWindow *window)
    : m_window(window)
    , m_finger([] {
        static QTouchDevice *const device = QTest::createTouchDevice();
        return device;
    }())
{
}

QList<QQuickItem *> TouchScreen::findAll(const QString &path) const
{
    QList<QQuickItem *> found{m_window->contentItem()};
    const QStringList steps = path.split('/');
    for (const QString &step : steps) {
        // Each step searches inside the matches of the last one, which are not candidates
        // themselves. An item inside two nested matches is listed twice.
        const QList<QQuickItem *> parents = std::exchange(found, {});
        for (QQuickItem *parent : parents) {
            const QList<QQuickItem *> items = shownWithin(parent);
            std::copy_if(items.begin(), items.end(), std::back_inserter(found),
                         [&](QQuickItem *item) { return matches(item, step); });
        }
    }
    return found;
}

QStringList TouchScreen::texts() const
{
    QStringList texts;
    const QList<QQuickItem *> items = shownItems();
    for (const QQuickItem *item : items)
        texts.append(textOf(item));
    texts.removeAll({});
    return texts;
}

bool TouchScreen::canTouch(QQuickItem *item) const
{
    // An item whose middle is outside the window cannot be touched, even if a part of it shows;
    // locate() then scrolls.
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
    // The touch may land on the item, on something inside it, on a button or touch area around it,
    // or on a touch area whose parent also holds the item. Anything else covers it.
    return receiver == item || item->isAncestorOf(receiver) || isAround || isBeside;
}

bool TouchScreen::isMoving() const
{
    // While the filter reports holdsBack, that counts as movement, so locate() waits for it too. A
    // window without the filter is judged by its items alone.
    const auto *filter = m_window->findChild<QObject *>(QStringLiteral("secondTapFilter"));
    if (filter && filter->property("holdsBack").toBool())
        return true;
    const QList<QQuickItem *> items = shownItems();
    return std::any_of(items.begin(), items.end(), [](const QQuickItem *item) {
        return item->property(item->inherits("QQuickStackView") ? "busy" : "moving").toBool();
    });
}

bool TouchScreen::isLoading() const
{
    return hasLoadingImage(m_window->contentItem());
}

QList<QQuickItem *> TouchScreen::shownItems() const
{
    return shownWithin(m_window->contentItem());
}

std::optional<QPointF> TouchScreen::locate(const QString &path)
{
    if (isMoving())
        return std::nullopt;
    const QList<QQuickItem *> items = findAll(path);
    const auto item = std::find_if(items.begin(), items.end(), [this](QQuickItem *item) { return canTouch(item); });
    if (item != items.end())
        return middleOf(*item);
    // Even after scrolling there is no position to return yet, since the views may still have to
    // make or place items. The caller has to ask again.
    if (!items.isEmpty() && items.first()->isEnabled())
        scrollTo(items.first());
    return std::nullopt;
}

void TouchScreen::endMoves()
{
    if (isMoving())
        m_clock.skip(longestMove);
}

void TouchScreen::settle()
{
    m_clock.skip(longestMove);
    m_window->update();
}

void TouchScreen::pressAndRelease(const QPointF &position)
{
    // No time passes in between, so that a busy machine cannot make a long press of it.
    QTest::touchEvent(m_window, m_finger, false).press(0, position.toPoint()).commit(false);
    QTest::touchEvent(m_window, m_finger, false).release(0, position.toPoint()).commit(false);
}

void TouchScreen::sendScan(const QString &code)
{
    // QTest's own key clicks run the event loop.
    const auto click = [this](Qt::Key key, QChar character) {
        // The key is the same for each character; what was scanned is in the text of the events.
        for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease})
            qt_handleKeyEvent(m_window, type, key, Qt::NoModifier, character);
    };
    for (const QChar character : code)
        click(Qt::Key_A, character);
    click(Qt::Key_Return, '\r');
}
