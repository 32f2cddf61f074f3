import QtQuick 2.15
import QtQuick.Timeline 1.0

// The commonest course of a property: from one value to another between two frames.
KeyframeGroup {
    id: root

    property var from: 0
    property var to: 1
    property real fromFrame: 0
    property real toFrame: 100
    property int curve: Easing.Linear

    Keyframe { frame: root.fromFrame; value: root.from }
    Keyframe { frame: root.toFrame; value: root.to; easing.type: root.curve }
}
