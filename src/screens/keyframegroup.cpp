/*
 * Drives one property of a target object from a list of keyframes. `setFrame` stores the frame and
 * calls `apply`, which takes hold of the property, remembers its value and writes what `valueAt`
 * works out. A changed keyframe runs `apply` again. `release` writes the remembered value back,
 * and it comes before another target or name is taken, so a property is let go before the next is
 * held.
 */
#include "keyframegroup.h"

#include <QColor>
#include <QQmlInfo>

#include <cmath>

void KeyframeGroup::setTarget(QObject *target)
{
    if (m_target == target)
        return;
    // Must come before `m_target` changes. `release` checks that pointer, so with a new target of
    // null the old object would keep its animated value.
    release();
    m_target = target;
    apply();
    emit targetChanged();
}

void KeyframeGroup::setPropertyName(const QString &name)
{
    if (m_propertyName == name)
        return;
    release();
    m_propertyName = name;
    apply();
    emit propertyChanged();
}

QQmlListProperty<Keyframe> KeyframeGroup::keyframes()
{
    using List = QQmlListProperty<Keyframe>;
    // Static, so that the callbacks can use it without a capture and still convert to the plain
    // function pointers of the list property.
    static constexpr auto self = [](List *list) { return static_cast<KeyframeGroup *>(list->object); };
    const auto append = [](List *list, Keyframe *keyframe) {
        self(list)->m_keyframes.append(keyframe);
        connect(keyframe, &Keyframe::changed, self(list), &KeyframeGroup::apply);
    };
    return List(
        this, nullptr, append, [](List *list) { return self(list)->m_keyframes.size(); },
        [](List *list, int index) { return self(list)->m_keyframes.value(index); },
        [](List *list) { self(list)->m_keyframes.clear(); });
}

void KeyframeGroup::setFrame(std::optional<qreal> frame)
{
    m_frame = frame;
    if (m_frame)
        apply();
    else
        release();
}

void KeyframeGroup::apply()
{
    if (!m_frame || !m_target || m_keyframes.isEmpty())
        return;
    // Only the first frame reads the former value. A later read would remember a value that was
    // written here.
    if (!m_held.isValid()) {
        m_held = QQmlProperty(m_target, m_propertyName);
        m_formerValue = m_held.read();
    }
    if (!m_held.write(valueAt(*m_frame)))
        qmlWarning(this) << "Cannot animate property " << m_propertyName;
}

void KeyframeGroup::release()
{
    // Emptied at once, so a second release writes nothing and the next `apply` reads a fresh
    // former value.
    const QQmlProperty held = std::exchange(m_held, {});
    if (m_target && held.isValid())
        held.write(m_formerValue);
}

static QColor blend(const QColor &from, const QColor &to, qreal share)
{
    const auto channel = [&](qreal (QColor::*value)() const) {
        // An easing that overshoots gives a share outside 0 to 1, and a colour channel must not
        // leave that range.
        return qBound(0.0, std::lerp((from.*value)(), (to.*value)(), share), 1.0);
    };
    return QColor::fromRgbF(channel(&QColor::redF), channel(&QColor::greenF), channel(&QColor::blueF),
                            channel(&QColor::alphaF));
}

QVariant KeyframeGroup::valueAt(qreal frame) const
{
    // Frames may be bound, so the keyframes stand in no order.
    const Keyframe *before = nullptr;
    const Keyframe *after = nullptr;
    for (const Keyframe *keyframe : m_keyframes) {
        if (keyframe->frame <= frame) {
            // Of several keyframes at the same frame, the last in the list counts here.
            if (!before || keyframe->frame >= before->frame)
                before = keyframe;
        } else if (!after || keyframe->frame < after->frame) {
            after = keyframe;
        }
    }
    if (!before || !after)
        return (before ? before : after)->value;

    // The easing is that of the keyframe ahead. Between frames 10 and 30, frame 15 is a progress
    // of 0.25. The divisor is above zero, as `before` is at or before the frame and `after` is
    // beyond it.
    const qreal share = after->easing.valueForProgress((frame - before->frame) / (after->frame - before->frame));
    switch (m_held.propertyType()) {
    case QMetaType::QColor:
        return blend(before->value.value<QColor>(), after->value.value<QColor>(), share);
    case QMetaType::Int:
        return qRound(std::lerp(before->value.toReal(), after->value.toReal(), share));
    case QMetaType::Float:
    case QMetaType::Double:
        return std::lerp(before->value.toReal(), after->value.toReal(), share);
    default:
        return before->value;
    }
}
