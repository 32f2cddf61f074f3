import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

// The opened page of a good that is configured step by step. The picture takes the height that the rest leaves.
MorphPage {
    id: root

    property real horizontalPadding
    property real topPadding
    property real bottomPadding
    // Off, only picture, name and price are left.
    property bool showsControls: true
    property alias description: descriptionText.text
    // The card puts its own items into these three, and gives them a height or none.
    readonly property alias counter: counter
    readonly property alias steps: steps
    readonly property alias block: block

    readonly property alias details: details
    readonly property alias backSlot: backSlot
    readonly property alias priceSlot: priceSlot
    readonly property alias nextSlot: nextSlot
    readonly property alias backButton: backButton
    readonly property alias nextButton: nextButton

    readonly property real contentWidth: width - 2 * horizontalPadding
    readonly property real gap: 20 * Style.scaleFactor
    readonly property real pictureRoom: steps.y - topPadding - name.height - details.height - 2 * gap
    readonly property bool hasPrice: !!product && product.sum > 0

    signal backClicked()
    signal nextClicked()

    function gapFor(item) {
        return item.height > 0 ? gap : 0
    }

    backToMenu.x: horizontalPadding
    backToMenu.y: topPadding

    picture.x: (width - picture.width) / 2
    picture.y: topPadding + (pictureRoom - picture.height) / 2
    picture.width: Math.max(0, Math.min(contentWidth, pictureRoom))

    name.x: horizontalPadding
    name.y: picture.y + picture.height + gap
    name.width: contentWidth
    name.height: Math.min(2, Math.ceil(nameMetrics.advanceWidth / contentWidth)) * 48 * Style.fontScaleFactor
    nameText.size: 40

    price.x: priceSlot.x + 12 * Style.scaleFactor
    price.y: priceSlot.y
    price.width: priceSlot.width - 24 * Style.scaleFactor
    price.height: priceSlot.height
    priceText.size: 24
    priceText.text: hasPrice ? (product.price === 0 && product instanceof Dish ? "+" : "") + Style.price(product.sum) : ""

    TextMetrics {
        id: nameMetrics
        text: root.nameText.text
        font: root.nameText.font
    }

    MorphSlot {
        id: details
        x: root.horizontalPadding
        y: root.name.y + root.name.height
        width: root.contentWidth
        height: counter.y + counter.height
        visible: root.showsControls

        CardText {
            id: descriptionText
            width: parent.width
            topPadding: 8 * Style.scaleFactor
            size: 20
            color: Style.surfaceVariantOn
            maximumLineCount: 3
        }

        Item {
            id: counter
            y: (root.description ? descriptionText.height : 0) + root.gapFor(counter)
            width: parent.width
            visible: height > 0
        }
    }

    MorphSlot {
        id: steps
        x: root.horizontalPadding
        y: block.y - root.gapFor(steps) - height
        width: root.contentWidth
        visible: height > 0 && root.showsControls
        closedScale: root.card.isClosing ? root.closedScale : 0
    }

    MorphSlot {
        id: block
        x: root.horizontalPadding
        y: backSlot.y - root.gapFor(block) - height
        width: root.contentWidth
        visible: height > 0 && root.showsControls
    }

    RowSlot {
        id: backSlot
        direction: -1

        FooterButton {
            id: backButton
            objectName: "backButton"
            anchors.fill: parent
            onClicked: root.backClicked()
        }
    }

    RowSlot {
        id: priceSlot

        Rectangle {
            anchors.fill: parent
            visible: root.hasPrice
            radius: 20 * Style.scaleFactor
            color: Style.surfaceLowest
        }
    }

    RowSlot {
        id: nextSlot
        direction: 1

        FooterButton {
            id: nextButton
            objectName: "nextButton"
            anchors.fill: parent
            primary: true
            onClicked: root.nextClicked()
        }
    }
}
