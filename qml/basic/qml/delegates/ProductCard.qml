import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// The tile of a good, size or category outside the menu's grid.
GoodCard {
    id: root

    property QtObject product: typeof qtObject === "undefined" ? null : qtObject
    property alias name: nameText.text
    property alias size: sizeText.text
    property alias price: priceText.text
    property bool pricePlusFlag: false
    property bool priceVisible: traits.price > 0 && available
    property bool showPricePrefix: traits.showPricePrefix
    // In design pixels.
    property alias nameSize: nameText.size
    readonly property bool productExist: product !== null

    function formatPrice(value) {
        return (pricePlusFlag ? "+" : "") + (showPricePrefix ? qsTr("from ") : "") + Style.price(value)
    }

    imageSource: product ? Style.mediaImage(product.imageId) : ""
    available: traits.isOffered

    GoodTraits {
        id: traits
        good: root.product
    }

    CardText {
        id: nameText
        width: parent.width
        height: details.y + details.height - Math.max(details.height, root.pricePlusFlag ? priceText.height : 0)
        text: root.product ? root.product.name : ""
        color: root.textColor
    }

    Column {
        id: details
        anchors.bottom: parent.bottom
        // A tall card has room for more.
        anchors.bottomMargin: (parent.height > 100 * Style.scaleFactor ? 12 : 8) * Style.scaleFactor
        width: parent.width

        CardText {
            id: sizeText
            width: parent.width
            visible: text !== ""
            maximumLineCount: 1
        }

        CardText {
            id: priceText
            width: parent.width
            visible: root.priceVisible
            text: root.formatPrice(traits.price || root.product && root.product.localSum || 0)
            size: nameText.size
            font.weight: Font.Bold
        }

        CardText {
            width: parent.width
            visible: !root.available
            text: qsTr("Out of stock")
            color: root.textColor
            font.weight: Font.Medium
        }
    }
}
