import QtQuick 2.15

// Flashes the two colours of a card: quickly to A, and slowly on to B.
SequentialAnimation {
    id: root

    // Has the colours `startColor` and `endColor`.
    required property QtObject target
    required property color startColorA
    required property color endColorA
    required property color startColorB
    required property color endColorB

    ParallelAnimation {
        ColorAnimation { target: root.target; property: "startColor"; to: root.startColorA; duration: 200; easing.type: Easing.OutQuad }
        ColorAnimation { target: root.target; property: "endColor"; to: root.endColorA; duration: 200; easing.type: Easing.OutQuad }
    }

    PauseAnimation { duration: 200 }

    ParallelAnimation {
        ColorAnimation { target: root.target; property: "startColor"; to: root.startColorB; duration: 1000; easing.type: Easing.InQuad }
        ColorAnimation { target: root.target; property: "endColor"; to: root.endColorB; duration: 1000; easing.type: Easing.InQuad }
    }
}
