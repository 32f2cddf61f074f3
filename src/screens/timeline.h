#pragma once

#include "keyframegroup.h"

#include <QQmlParserStatus>

/// Sets many properties from one number, `currentFrame`, which an ordinary animation moves. While it is not enabled it
/// leaves them alone, so several timelines can take turns on the same items.
class Timeline : public QObject, public QQmlParserStatus
{
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
    Q_PROPERTY(qreal startFrame MEMBER m_startFrame NOTIFY startFrameChanged)
    Q_PROPERTY(qreal endFrame MEMBER m_endFrame NOTIFY endFrameChanged)
    Q_PROPERTY(qreal currentFrame MEMBER m_currentFrame NOTIFY currentFrameChanged)
    Q_PROPERTY(bool enabled MEMBER m_enabled NOTIFY enabledChanged)
    Q_PROPERTY(QQmlListProperty<KeyframeGroup> keyframeGroups READ keyframeGroups)
    Q_CLASSINFO("DefaultProperty", "keyframeGroups")

public:
    explicit Timeline(QObject *parent = nullptr);

    /// Makes `Timeline`, `KeyframeGroup` and `Keyframe` the module "QtQuick.Timeline" 1.0, which Debian does not have.
    static void registerTypes();

    QQmlListProperty<KeyframeGroup> keyframeGroups() { return {this, &m_groups}; }

    void classBegin() override { }
    void componentComplete() override;

signals:
    void startFrameChanged();
    void endFrameChanged();
    void currentFrameChanged();
    void enabledChanged();

private:
    void apply();

    qreal m_startFrame = 0;
    qreal m_endFrame = 100;
    qreal m_currentFrame = 0;
    bool m_enabled = false;
    bool m_complete = false;
    QList<KeyframeGroup *> m_groups;
};
