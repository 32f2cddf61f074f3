import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// The tile of an option or a size. After each change it shows a counter for a while.
GoodCard {
    id: root

    property QtObject product
    property alias name: nameText.text
    property alias size: sizeText.text
    property alias price: priceText.text
    property bool isOneAmountMode: false
    property bool isAmountInfoVisible: amount > 0
    property bool isFree: false
    property bool pricePlusFlag: false
    property bool showPricePrefix: traits.showPricePrefix
    property bool minusEnabled: true
    property bool plusEnabled: true
    property alias isNewlySelected: counterTimer.running
    readonly property real amount: traits.amount
    readonly property real shownPrice: showPricePrefix ? traits.price : product && product.price || 0
    readonly property bool counterShown: selected && !isOneAmountMode && isNewlySelected

    signal plusClicked()
    signal minusClicked()

    function select() {
        counterTimer.restart()
    }

    imageSource: product ? Style.mediaImage(product.imageId) : ""
    available: traits.isOffered
    radius: 16 * Style.scaleFactor
    color: Style.surfaceHigh
    pictureColor: Style.surfaceHighest
    coverColor: Qt.rgba(Style.background.r, Style.background.g, Style.background.b, 0.5)

    GoodTraits {
        id: traits
        good: root.product
    }

    Timer {
        id: counterTimer
        interval: 3000
    }

    Loader {
        anchors.verticalCenter: parent.verticalCenter
        x: 4 * Style.scaleFactor
        width: parent.width - 2 * x
        height: 56 * Style.scaleFactor
        active: root.counterShown

        sourceComponent: Counter {
            count: root.amount
            minusEnabled: root.minusEnabled
            plusEnabled: root.plusEnabled
            onMinusClicked: root.minusClicked()
            onPlusClicked: root.plusClicked()
        }
    }

    CardText {
        id: nameText
        width: parent.width
        height: parent.height - Math.max(details.height, priceText.height)
        opacity: root.counterShown ? 0 : 1
        text: root.product ? root.product.name : ""
        color: root.textColor
    }

    Column {
        id: details
        anchors.bottom: parent.bottom
        width: parent.width
        opacity: nameText.opacity

        CardText {
            id: sizeText
            width: parent.width
            visible: text !== ""
            maximumLineCount: 1
        }

        CardText {
            id: priceText
            width: parent.width
            visible: root.shownPrice > 0 && !root.isFree && root.available
            text: (root.pricePlusFlag ? "+" : "") + (root.showPricePrefix ? qsTr("from ") : "") + Style.price(root.shownPrice)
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

    Rectangle {
        parent: root
        anchors.top: parent.top
        anchors.right: parent.right
        anchors.margins: (root.design === 1 ? -6 : root.design === 2 ? 4 : 0) * Style.scaleFactor
        width: badgeText.implicitWidth + 28 * Style.scaleFactor
        height: 40 * Style.scaleFactor
        visible: root.isAmountInfoVisible
        radius: root.radius
        color: Style.error
        border.width: 4 * Style.scaleFactor
        border.color: root.color

        CardText {
            id: badgeText
            anchors.centerIn: parent
            text: "%1 / %2".arg(root.amount).arg(root.product && root.product.maximumAmount || 0)
            font.weight: Font.Bold
            color: Style.errorOn
        }
    }

    Connections {
        target: root.product
        ignoreUnknownSignals: true
        function onAmountChanged() { root.select() }
    }
}
