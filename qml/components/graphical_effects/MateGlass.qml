import QtQuick 2.15
import QtGraphicalEffects 1.15

// A region of an item, which turns from sharp to blurred along a gradient.
Item {
    id: root

    property alias sourceItem: sharp.sourceItem
    property alias sourceRect: sharp.sourceRect
    property alias blurMaskGradient: mask.gradient
    property alias blurRadius: blurred.radius

    ShaderEffectSource {
        id: sharp
        anchors.fill: parent
        live: root.visible
    }

    FastBlur {
        id: blurred
        anchors.fill: parent
        visible: false
        source: sharp
    }

    Rectangle {
        id: mask
        anchors.fill: parent
        visible: false
    }

    OpacityMask {
        anchors.fill: parent
        source: blurred
        maskSource: mask
    }
}
