#pragma once

#include <QEasingCurve>
#include <QObject>
#include <QVariant>

/// The value that a property has at one frame of a timeline. All of it may be bound and change at any time.
class Keyframe : public QObject
{
    Q_OBJECT
    Q_PROPERTY(qreal frame MEMBER frame NOTIFY changed)
    Q_PROPERTY(QVariant value MEMBER value NOTIFY changed)
    Q_PROPERTY(QEasingCurve easing MEMBER easing NOTIFY changed)

public:
    using QObject::QObject;

    qreal frame = 0;
    QVariant value;
    QEasingCurve easing; ///< of the way from the keyframe before to this one

signals:
    void changed();
};
