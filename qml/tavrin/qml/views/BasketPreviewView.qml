import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../delegates"

// The lines of the basket, side by side.
Item {
    id: root

    readonly property real cardWidth: height - 76 * Style.tavrin.scaleFactor
    readonly property real pitch: cardWidth + row.spacing

    signal productRemoveClicked(QtObject product)

    function scrollTo(position) {
        scroll.stop()
        scroll.to = row.originX + Math.max(0, Math.min(row.count * pitch - row.spacing - width, position))
        scroll.start()
    }

    // Both bring one more card into view, with half a card beside it.
    function stepLeft() {
        scrollTo((Math.ceil((row.contentX - row.originX) / pitch) - 1) * pitch - cardWidth / 2)
    }

    function stepRight() {
        const next = Math.floor((row.contentX - row.originX + width + row.spacing) / pitch)
        scrollTo(next * pitch + cardWidth * 1.5 - width)
    }

    component Arrow: Fade {
        id: arrow

        property bool shown
        property url sign

        signal clicked()

        width: 100 * Style.tavrin.scaleFactor
        height: parent.height
        horizontal: true
        opacity: shown ? 1 : 0
        visible: opacity > 0

        TavButton {
            anchors.centerIn: parent
            width: 60 * Style.tavrin.scaleFactor
            height: width
            radius: width / 2
            horizontalPadding: 0
            icon.source: arrow.sign
            icon.width: width * 0.6
            icon.height: width * 0.6
            onClicked: arrow.clicked()
        }

        Behavior on opacity { NumberAnimation { duration: 250 } }
    }

    objectName: "basketPreview"

    ListView {
        id: row
        anchors.fill: parent
        orientation: ListView.Horizontal
        spacing: 20 * Style.tavrin.scaleFactor
        displayMarginBeginning: root.x
        displayMarginEnd: root.x
        model: storage.basket
        onDragStarted: scroll.stop()

        delegate: CartPreviewProductCard {
            width: root.cardWidth
            height: root.height
            line: model.qtObject || null
            onRemoveClicked: root.productRemoveClicked(line)
        }
    }

    Arrow {
        x: -root.x
        shown: !row.atXBeginning
        objectName: "leftButton"
        sign: "qrc:/basic/img/chevron_left_48px.svg"
        onClicked: root.stepLeft()
    }

    Arrow {
        x: root.width + root.x - width
        reversed: true
        shown: !row.atXEnd
        objectName: "rightButton"
        sign: "qrc:/basic/img/chevron_right_48px.svg"
        onClicked: root.stepRight()
    }

    NumberAnimation {
        id: scroll
        target: row
        property: "contentX"
        duration: 500
        easing.type: Easing.OutExpo
    }
}
