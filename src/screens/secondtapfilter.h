#pragma once

#include <QPointF>
#include <QPointer>
#include <QQuickItem>
#include <QVariantAnimation>

#include <optional>

class QQuickWindow;

/// Guests tap again when nothing seems to happen, and the second tap is not meant for what the first has brought.
///
/// A tap at the place of the last one does nothing when something else has come to lie there since, until the guest has
/// had the time to see it. What is still the same takes every tap, and taps elsewhere and drags pass at once.
class SecondTapFilter : public QObject
{
    Q_OBJECT
    Q_PROPERTY(bool holdsBack READ holdsBack)

public:
    explicit SecondTapFilter(QQuickWindow *window);
    bool eventFilter(QObject *watched, QEvent *event) override;

    bool holdsBack() const { return m_timeToSee.state() == QAbstractAnimation::Running; }

private:
    /// What a tap would reach, and the words on it: a button may stay and come to mean something else.
    struct Target {
        QPointer<QQuickItem> item;
        QString words;
        bool operator==(const Target &other) const = default;
    };

    void touch(const QTouchEvent &event);
    void press(const QPointF &place);
    /// False when the tap that ends there is to do nothing.
    bool release(const QPointF &place);
    /// Follows what lies at the place of the last tap.
    void look();
    bool isLastPlace(const QPointF &place) const;
    Target targetAt(const QPointF &place) const;

    QQuickWindow *const m_window;
    /// Of the last tap; none after a drag.
    std::optional<QPointF> m_place;
    Target m_target;
    /// The finger came down before the guest had seen what is there, however late it is lifted.
    bool m_isEarly = false;
    /// Runs on the clock of the screen's other animations. No pause, whose end Qt warns of when nothing else moves.
    QVariantAnimation m_timeToSee;
};
