#pragma once

#include "keyframe.h"

#include <QPointer>
#include <QQmlListProperty>
#include <QQmlProperty>
#include <QVector>

#include <optional>

/// The course of one property along a timeline. Before the first keyframe the property has that keyframe's value, and
/// after the last one the last's. Numbers and colours glide; anything else changes when its keyframe is reached.
///
/// The property must have no binding of its own, which the first frame would remove.
class KeyframeGroup : public QObject
{
    Q_OBJECT
    Q_PROPERTY(QObject *target READ target WRITE setTarget NOTIFY targetChanged)
    Q_PROPERTY(QString property READ propertyName WRITE setPropertyName NOTIFY propertyChanged)
    Q_PROPERTY(QQmlListProperty<Keyframe> keyframes READ keyframes)
    Q_CLASSINFO("DefaultProperty", "keyframes")

public:
    using QObject::QObject;

    QObject *target() const { return m_target; }
    void setTarget(QObject *target);
    const QString &propertyName() const { return m_propertyName; }
    void setPropertyName(const QString &name);
    QQmlListProperty<Keyframe> keyframes();

    /// Holds the property at that frame, also while the keyframes change. No frame gives it its former value back.
    void setFrame(std::optional<qreal> frame);

signals:
    void targetChanged();
    void propertyChanged();

private:
    void apply();
    void release();
    QVariant valueAt(qreal frame) const;

    QPointer<QObject> m_target;
    QString m_propertyName;
    QVector<Keyframe *> m_keyframes;
    std::optional<qreal> m_frame;
    QQmlProperty m_held; ///< invalid while nothing is held
    QVariant m_formerValue;
};
