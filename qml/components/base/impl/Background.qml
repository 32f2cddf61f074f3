import QtQuick 2.15
import ".." as Base

// The rounded face of a button, with its shadow and its waves.
Rectangle {
    id: root

    property bool shadowEnabled: true
    readonly property alias waveItem: waves

    Base.Shadow {
        // It would show through.
        visible: root.shadowEnabled && root.color.a > 0
    }

    WaveItem {
        id: waves
        anchors.fill: parent
        radius: root.radius
        baseColor: root.color
    }
}
