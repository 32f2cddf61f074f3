import QtQuick 2.15

// A pane of frosted glass over `sourceItem`. It must not lie within that item: it would then draw itself for ever.
Item {
    id: root

    property Item sourceItem: null
    property real blurRadius: 100
    property color color: "transparent"
    // Lets the glass fade from top to bottom.
    property Gradient maskGradient: null
    // For glass over the whole of an opaque source, which then need not be drawn under it.
    property bool coversSource: false
    property alias radius: face.radius
    property alias borderGradient: face.borderGradient
    property alias borderWidth: face.borderWidth
    property alias borderGradientAngle: face.borderGradientAngle
    property alias animate: face.animate
    property alias animationDuration: face.animationDuration

    readonly property bool blurs: visible && sourceItem !== null && blurRadius > 0 && width > 0 && height > 0
    readonly property rect sourceRect: blurs ? Qt.rect(offset("x"), offset("y"), width, height) : Qt.rect(0, 0, 0, 0)

    // Unlike mapToItem(), this makes a binding follow every item on the way, a scrolling one too.
    function offset(axis) {
        let sum = 0
        for (let item = root; item; item = item.parent)
            sum += item[axis]
        for (let item = sourceItem; item; item = item.parent)
            sum -= item[axis]
        return sum
    }

    Loader {
        anchors.fill: parent
        active: root.blurs
        sourceComponent: BlurredArea {
            sourceItem: root.sourceItem
            sourceRect: root.sourceRect
            hideSource: root.coversSource
            maskGradient: root.maskGradient
            blurRadius: root.blurRadius
            tint: root.color
            radii: Qt.vector4d(root.radius, root.radius, root.radius, root.radius)
        }
    }

    RectangleImproved {
        id: face
        anchors.fill: parent
        color: root.blurs ? "transparent" : root.color
        borderWidth: 0
    }
}
