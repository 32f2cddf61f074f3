import QtQuick 2.15
import "../delegates"

// Copies of product cards on their way into the basket preview. The goods are added when they land.
Item {
    id: root

    // For each card `product`, and the rectangles `from` and `to`
    property var cards: []
    property bool fades: false
    property var landed: null
    property real progress: 0
    readonly property bool moving: cards.length > 0

    function start(cards, duration, fades, landed) {
        land()
        root.fades = fades
        root.landed = landed
        progress = 0
        root.cards = cards
        animation.duration = duration
        animation.start()
    }

    function land() {
        const handler = landed
        dismiss()
        if (handler)
            handler()
    }

    function dismiss() {
        animation.stop()
        landed = null
        cards = []
    }

    anchors.fill: parent

    Repeater {
        model: root.cards

        ProductCard {
            function between(side) {
                return modelData.from[side] + (modelData.to[side] - modelData.from[side]) * root.progress
            }

            objectName: "flyingCard"
            enabled: false // the button that it covers takes the next tap
            x: between("x")
            y: between("y")
            width: between("width")
            height: between("height")
            opacity: root.fades ? Math.min(1, (1 - root.progress) / 0.3) : 1
            product: modelData.product
        }
    }

    NumberAnimation {
        id: animation
        target: root
        property: "progress"
        to: 1
        easing.type: Easing.OutCubic
        onFinished: root.land()
    }
}
