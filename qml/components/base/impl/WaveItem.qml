import QtQuick 2.15

// The circles that spread from where a button is pressed.
Item {
    id: root

    property color baseColor: "transparent"
    property color startColor: baseColor
    property color finishColor: baseColor
    property color fadedColor: Qt.rgba(baseColor.r, baseColor.g, baseColor.b, 0)
    property int waveAnimationDuration: 200
    property int fadingAnimationDuration: 300
    property real radius: 0
    property real leftTopRadius: radius
    property real rightTopRadius: radius
    property real rightBottomRadius: radius
    property real leftBottomRadius: radius
    property Item pressedWave: null

    function createWave(x, y) {
        removeWave()
        pressedWave = wave.createObject(root, { host: root, origin: Qt.point(x, y) })
    }

    function removeWave() {
        if (pressedWave)
            pressedWave.released = true
        pressedWave = null
    }

    Component {
        id: wave
        Wave {}
    }
}
