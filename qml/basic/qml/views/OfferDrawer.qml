import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/components/blocks" as Blocks
import "../blocks"

// A drawer with a title, a shelf of cards and a bar of buttons. Rectangles are in the drawer's coordinates.
Blocks.Drawer {
    id: root

    property alias title: title.text
    property alias shelf: shelf
    property alias bar: bar

    readonly property real margin: 24 * Style.scaleFactor

    signal back()
    signal nextClicked()

    function cardRect(cell) {
        return shelf.mapToItem(root, shelf.cardRect(cell))
    }

    height: frame.y + frame.height + margin + bar.height

    background: Base.RoundedRectangle {
        color: Style.background
        leftTopRadius: 20 * Style.scaleFactor
        rightTopRadius: 20 * Style.scaleFactor
    }

    CardText {
        id: title
        x: root.margin
        width: root.width - 2 * x
        height: 110 * Style.scaleFactor
        size: 30
        font.weight: Font.Medium
        color: Style.backgroundOn
    }

    Item {
        id: frame
        x: (root.width - width) / 2
        y: title.height
        width: shelf.width
        height: shelf.height + shelf.y
        clip: shelf.interactive

        CardShelf {
            id: shelf
            y: horizontalSpacing
            availableWidth: root.width - 2 * root.margin
        }

        ScrollHints {
            anchors.fill: parent
            view: shelf
            color: Style.background
            onLeftClicked: shelf.scrollByCard(-1)
            onRightClicked: shelf.scrollByCard(1)
        }
    }

    ButtonBar {
        id: bar
        y: root.height - height
        width: root.width
        onBack: root.back()
        onNext: root.nextClicked()
    }
}
