/*
 * Watches the presses and releases that reach one window and takes the effect from taps that come
 * too soon. `press` remembers the place and what lies there, and `look` compares this again after
 * each frame's animations and starts a timer when it has changed. `release` then judges the tap by
 * that timer and by what `press` found. Events are never swallowed: a refused tap loses its mouse
 * grab or is cancelled.
 */
#include "secondtapfilter.h"

#include <QCoreApplication>
#include <QLineF>
#include <QQuickWindow>
#include <QRegularExpression>
#include <QTouchEvent>

#include <algorithm>

static bool takesTaps(const QQuickItem *item)
{
    // A text listens for its links only, and the window's overlay for a drag that opens a drawer.
    return item->acceptedMouseButtons() != Qt::NoButton && !item->inherits("QQuickText")
        && !item->inherits("QQuickOverlay");
}

static bool isBelow(const QQuickItem *item, const QQuickItem *other)
{
    return item->z() < other->z();
}

// Finds the topmost item that takes taps, searching the children from front to back before the
// parent itself. A hidden or disabled item rules out its whole subtree, and one that clips does so
// where it is not hit. Otherwise children may reach beyond their parent.
static QQuickItem *itemAt(QQuickItem *parent, const QPointF &place)
{
    if (!parent->isVisible() || !parent->isEnabled())
        return nullptr;
    const auto isHit = [&] { return parent->contains(parent->mapFromScene(place)); };
    if (parent->clip() && !isHit())
        return nullptr;
    QList<QQuickItem *> children = parent->childItems();
    if (!std::is_sorted(children.cbegin(), children.cend(), isBelow)) // seldom, and this is done for each frame
        std::stable_sort(children.begin(), children.end(), isBelow);
    for (auto child = children.crbegin(); child != children.crend(); ++child) {
        if (QQuickItem *item = itemAt(*child, place))
            return item;
    }
    return takesTaps(parent) && isHit() ? parent : nullptr;
}

SecondTapFilter::SecondTapFilter(QQuickWindow *window)
    : QObject(window)
    , m_window(window)
{
    setObjectName(QStringLiteral("secondTapFilter"));
    m_timeToSee.setDuration(750); // longer than people wait before they tap again
    connect(window, &QQuickWindow::afterAnimating, this, &SecondTapFilter::look);
    // Not that of the window, where an open drawer takes the events first.
    QCoreApplication::instance()->installEventFilter(this);
}

bool SecondTapFilter::eventFilter(QObject *watched, QEvent *event)
{
    // A filter on the application sees the events of all objects, so the others are let through
    // here.
    if (watched != m_window)
        return false;

    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
        press(static_cast<QMouseEvent *>(event)->localPos());
        break;
    case QEvent::MouseButtonRelease:
        // Without the grab the pressed item gets no release, and so no click.
        if (!release(static_cast<QMouseEvent *>(event)->localPos()) && m_window->mouseGrabberItem())
            m_window->mouseGrabberItem()->ungrabMouse();
        break;
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd:
        touch(*static_cast<QTouchEvent *>(event));
        break;
    default:
        break;
    }
    return false;
}

void SecondTapFilter::touch(const QTouchEvent &event)
{
    for (const QTouchEvent::TouchPoint &finger : event.touchPoints()) {
        if (finger.state() == Qt::TouchPointPressed) {
            press(finger.pos());
        } else if (finger.state() == Qt::TouchPointReleased && !release(finger.pos())) {
            QTouchEvent cancel(QEvent::TouchCancel, event.device());
            QCoreApplication::sendEvent(m_window, &cancel);
        }
    }
}

void SecondTapFilter::press(const QPointF &place)
{
    // A change since the last frame must be noticed before this tap is judged.
    look();
    // An early press leaves the place, the target and the running timer as they are, so impatient
    // taps do not prolong the wait.
    m_isEarly = holdsBack() && isLastPlace(place);
    if (m_isEarly)
        return;
    m_place = place;
    m_target = targetAt(place);
    m_timeToSee.stop();
}

bool SecondTapFilter::release(const QPointF &place)
{
    look();
    // A release elsewhere passes. At the same place it is refused if the press was early or if
    // something new appeared while the finger was down.
    return !isLastPlace(place) || !(m_isEarly || holdsBack());
}

void SecondTapFilter::look()
{
    const QQuickItem *holder = m_window->mouseGrabberItem();
    if (holder && holder->property("dragging").toBool()) { // things are moved on purpose
        m_place.reset();
        m_timeToSee.stop();
    }
    if (!m_place)
        return;
    const Target target = targetAt(*m_place);
    if (target == m_target)
        return;
    m_target = target;
    // Starting a running animation does nothing, so it is stopped first to count the full time
    // again.
    m_timeToSee.stop();
    m_timeToSee.start();
}

bool SecondTapFilter::isLastPlace(const QPointF &place) const
{
    // About as far as a finger strays that means the same place
    const qreal reach = qMin(m_window->width(), m_window->height()) / 18.0;
    // In a window of 1080 × 1920 the reach is 60, so a tap 59 away is still at the same place.
    return m_place && QLineF(place, *m_place).length() < reach;
}

SecondTapFilter::Target SecondTapFilter::targetAt(const QPointF &place) const
{
    // Removes all but letters: "Pay 12.50" and "Pay 14" both become "pay", so a new sum does not
    // hold a tap back.
    static const QRegularExpression sumsAndSigns(QStringLiteral("\\P{L}"));
    QQuickItem *item = itemAt(m_window->contentItem(), place);
    return {item, item ? item->property("text").toString().remove(sumsAndSigns).toLower() : QString()};
}
