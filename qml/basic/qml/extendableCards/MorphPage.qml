import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// An opened page with what every closed card has as well: picture, name and price. Each card gives them their places.
Item {
    id: root

    // The `ExtendableCard`.
    property Item card
    // Sideways, when the page makes room for another.
    property real shift: 0
    // The name wraps as on the opened page, not as on the closed card.
    property bool isNameWide: true

    readonly property alias picture: picture
    readonly property alias name: name
    readonly property alias nameText: nameText
    readonly property alias price: price
    readonly property alias priceText: priceText
    readonly property alias backToMenu: backToMenu
    readonly property alias info: info

    readonly property QtObject product: card.product
    readonly property real closedScale: Math.min(card.xScaleCoef, card.yScaleCoef)
    readonly property rect closedPicture: card.closedPicture
    readonly property real closedTextTop: closedPicture.y + closedPicture.height - card.finishY + 8 * Style.scaleFactor

    signal backToMenuClicked()
    signal infoClicked()

    function closedPoint(point) {
        return Qt.point(card.startSourceX - card.finishX + point.x * card.xScaleCoef,
                        card.startSourceY - card.finishY + point.y * card.yScaleCoef)
    }

    function closedTextCentre(openedCentre, depth) {
        return card.hasClosedTexts ? Qt.point(picture.closedCentre.x, closedTextTop + depth) : closedPoint(openedCentre)
    }

    x: card.finishX + shift
    y: card.finishY
    width: card.finishWidth
    height: card.finishHeight
    visible: opacity > 0

    MorphSlot {
        id: picture
        z: 1
        height: width
        closedCentre: Qt.point(root.closedPicture.x + root.closedPicture.width / 2 - root.card.finishX,
                               root.closedPicture.y + root.closedPicture.height / 2 - root.card.finishY)
        closedScale: root.closedPicture.width / Math.max(1, width)

        // The tile's picture is still in the cache, and stands in until the large one is loaded.
        CardPicture {
            anchors.centerIn: parent
            width: root.card.tilePictureSize
            height: width
            visible: !large.isReady
            scale: parent.width / Math.max(1, width)
            radius: large.radius / Math.max(0.1, scale)
            source: root.product ? Style.mediaImage(root.product.defaultImageId) : ""
        }

        CardPicture {
            id: large
            anchors.fill: parent
            radius: width / 16
            source: root.product ? Style.mediaImage(root.product.imageId) : ""
        }
    }

    MorphSlot {
        id: name
        closedCentre: root.closedTextCentre(centre, 18 * Style.scaleFactor)
        closedScale: 16 / nameText.size

        CardText {
            id: nameText
            anchors.centerIn: parent
            width: root.isNameWide ? parent.width : (root.card.startSourceWidth - 16 * Style.scaleFactor) / name.closedScale
            text: root.product ? root.product.name : ""
            font.weight: Font.Medium
        }
    }

    MorphSlot {
        id: price
        z: 1
        closedCentre: root.closedTextCentre(centre, 48 * Style.scaleFactor)
        closedScale: 16 / priceText.size

        CardText {
            id: priceText
            objectName: "priceText"
            anchors.fill: parent
            font.weight: Font.Bold
            wrapMode: Text.NoWrap
            fontSizeMode: Text.HorizontalFit
        }
    }

    CornerButton {
        id: backToMenu
        buttonName: "backToMenuButton"
        iconSource: "qrc:/basic/img/arrow_back.svg"
        onClicked: root.backToMenuClicked()
    }

    CornerButton {
        id: info
        x: root.width - backToMenu.x - width
        y: backToMenu.y
        buttonName: "infoButton"
        iconSource: "qrc:/basic/img/exclamation_mark.svg"
        onClicked: root.infoClicked()
    }
}
