import QtQuick 2.15
import "qrc:/components/base" as Base
import "qrc:/components/base/impl" as Impl

// A face that shows the press wave over its colour.
Rectangle {
    id: root

    property bool shadowEnabled: true
    property alias shadow: shadow
    readonly property alias waveItem: waveItem
    property int waveAnimationDuration: 300
    property int fadingAnimationDuration: 300
    property real colorCoef: 1.2
    property color startColor: color
    readonly property color opaqueColor: Qt.rgba(startColor.r, startColor.g, startColor.b, 1)
    property color finishColor: opaqueColor.hslLightness > 0.5 ? Qt.darker(opaqueColor, colorCoef)
                                                               : Qt.lighter(opaqueColor, colorCoef)

    function createWave(x, y) {
        for (const name of ["startColor", "finishColor", "waveAnimationDuration", "fadingAnimationDuration"])
            waveItem[name] = root[name]
        waveItem.createWave(x, y)
    }

    function removeWave() {
        waveItem.removeWave()
    }

    Base.CardShadow {
        id: shadow
        visible: root.shadowEnabled
    }

    Impl.WaveItem {
        id: waveItem
        anchors.fill: parent
        anchors.margins: root.border.width > 1 ? root.border.width : 0
        radius: Math.max(0, root.radius - anchors.margins)
        baseColor: root.color
    }
}
