/*
 * Clamps the current frame into the range and hands it to the keyframe groups, again whenever one
 * of the four watched properties changes.
 */
#include "timeline.h"

#include <QQmlEngine>

Timeline::Timeline(QObject *parent)
    : QObject(parent)
{
    for (const auto changed : {&Timeline::startFrameChanged, &Timeline::endFrameChanged, &Timeline::currentFrameChanged,
                               &Timeline::enabledChanged})
        connect(this, changed, this, &Timeline::apply);
}

void Timeline::registerTypes()
{
    const char *const module = "QtQuick.Timeline";
    qmlRegisterType<Timeline>(module, 1, 0, "Timeline");
    qmlRegisterType<KeyframeGroup>(module, 1, 0, "KeyframeGroup");
    qmlRegisterType<Keyframe>(module, 1, 0, "Keyframe");
}

void Timeline::componentComplete()
{
    m_complete = true;
    apply();
}

void Timeline::apply()
{
    // Changes made while QML is still creating the object stop here; componentComplete() then
    // applies the final values once.
    if (!m_complete)
        return;
    // With the default range, frame 130 becomes 100.
    const qreal frame = qBound(m_startFrame, m_currentFrame, m_endFrame);
    for (KeyframeGroup *group : std::as_const(m_groups))
        group->setFrame(m_enabled ? std::optional(frame) : std::nullopt);
}
