#pragma once

#include "animationclock.h"

#include <QQuickItem>

#include <optional>

class QTouchDevice;

/// The kiosk's window as eyes and a finger meet it. Nothing here waits or runs the event loop.
///
/// Things are named by a path such as "cartPage/Pay". Each step is the `objectName` or the text of a visible item
/// somewhere within the last one; `*` stands for any characters. A step "good:Cola" is an item named "good" with the
/// text "Cola" in it.
class TouchScreen
{
public:
    explicit TouchScreen(QQuickWindow *window);

    /// As things are now; null if there is none.
    QQuickItem *find(const QString &path) const { return findAll(path).value(0); }
    QList<QQuickItem *> findAll(const QString &path) const;
    /// All visible texts, without their markup.
    QStringList texts() const;
    /// What a touch in the middle of the item would reach is the item, or belongs to it.
    bool canTouch(QQuickItem *item) const;
    static QPointF middleOf(const QQuickItem *item);

protected:
    /// Is skipped in one step, since each frame is drawn without a graphics card.
    static constexpr int longestMove = 600;

    QList<QQuickItem *> shownItems() const;
    bool isMoving() const;
    bool isLoading() const;

    /// Where the item can be touched now. If it cannot, it is scrolled to, for the next attempt.
    std::optional<QPointF> locate(const QString &path);
    /// Lets a page that slides arrive.
    void endMoves();
    /// Whatever still moves does so now, and layouts take their places for the next frame.
    void settle();
    void pressAndRelease(const QPointF &position);
    void sendScan(const QString &code);

    QQuickWindow *const m_window;
    QTouchDevice *const m_finger;
    AnimationClock m_clock;
};
