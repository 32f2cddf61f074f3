import QtQuick 2.15
import QtQuick.Controls 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

// The tile of the menu's grid, with which a simple dish is also added and counted.
GoodCard {
    id: root

    property QtObject originalProduct
    // Its first line in the basket.
    property QtObject createdProduct
    readonly property QtObject product: settings.counterForDishInMenuAvailable && createdProduct
                                        && originalProduct && originalProduct.isSimple ? createdProduct : originalProduct
    property bool isGroupType: false
    property bool showPricePrefix: traits.showPricePrefix

    readonly property bool sells: available && !isGroupType
    readonly property bool hasButton: sells && settings.quickAddMode !== Settings.No
    // "Add" stays until the guest pauses: the counter's minus must not come under a finger that wants more.
    property bool isAdding: false

    signal quickAddClicked()
    signal decreaseClicked()
    signal increaseClicked()

    imageSource: product ? Style.mediaImage(product.defaultImageId) : ""
    available: traits.isOffered
    selected: product === createdProduct && traits.amount > 0 && !traits.clonesWhenAdded && !traits.needsScan

    GoodTraits {
        id: traits
        good: root.product
    }

    CardText {
        width: parent.width
        height: price.visible ? price.y : parent.height
        text: root.product ? root.product.name : ""
        color: root.textColor
        size: 18
        font.weight: Font.Medium
        maximumLineCount: 3
    }

    CardText {
        id: price
        y: parent.height - height - (root.hasButton ? button.height + 8 * Style.scaleFactor : 6 * Style.scaleFactor)
        width: parent.width
        visible: root.sells || !root.available
        text: root.available ? (root.showPricePrefix ? qsTr("from ") : "") + Style.price(traits.price)
                             : qsTr("Out of stock")
        size: 22
        color: root.textColor
        font.weight: Font.Bold
        maximumLineCount: 1
    }

    Loader {
        id: button
        anchors.bottom: parent.bottom
        width: parent.width
        height: 48 * Style.scaleFactor
        active: root.hasButton
        sourceComponent: root.selected && !root.isAdding ? counter : addButton
    }

    Timer {
        id: pause
        interval: 1000
        onTriggered: root.isAdding = false
    }

    Component {
        id: addButton

        AbstractButton {
            objectName: "quickAddButton"
            text: qsTr("Add")
            onClicked: {
                root.isAdding = true
                pause.restart()
                root.quickAddClicked()
            }

            background: Rectangle {
                radius: 14 * Style.scaleFactor
                color: parent.pressed ? Qt.darker(Style.primaryContainer, 1.1) : Style.primaryContainer
            }

            contentItem: CardText {
                text: parent.text
                size: 20
                font.weight: Font.Medium
                color: Style.primaryContainerOn
            }
        }
    }

    Component {
        id: counter

        Rectangle {
            radius: 14 * Style.scaleFactor
            color: Style.primary

            StripCounter {
                anchors.fill: parent
                count: traits.amount
                color: Style.primaryOn
                onMinusClicked: root.decreaseClicked()
                onPlusClicked: root.increaseClicked()
            }
        }
    }
}
