import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

// One line of the basket in the footer's preview.
Panel {
    id: root

    property QtObject product
    property bool counterVisible: traits.hasCounter

    readonly property bool isLocked: traits.isDish && traits.hasFlag(BehaviorFlags.NoMenuConfig | BehaviorFlags.NoEditAmount)

    signal removeClicked()

    function addOne() {
        if (traits.isDish && !traits.clonesWhenAdded)
            product.increaseAmount()
        else
            storage.cloneBasketGood(product.uuid)
    }

    function removeOne() {
        if (traits.clonesWhenAdded || product.amount <= 1)
            product.remove()
        else
            product.decreaseAmount()
    }

    objectName: "good"
    color: Style.surface

    GoodTraits {
        id: traits
        good: root.product
    }

    CardPicture {
        id: picture
        width: parent.width
        height: width
        radius: root.radius
        color: Style.surfaceLowest
        source: root.product ? Style.mediaImage(root.product.imageId) : ""

        Rectangle {
            anchors.bottom: parent.bottom
            width: parent.width
            height: 56 * Style.scaleFactor
            visible: settings.counterForDishInCartPreviewAvailable && !traits.isAward && root.counterVisible
            radius: root.radius

            gradient: Gradient {
                GradientStop { position: 0; color: Qt.rgba(picture.color.r, picture.color.g, picture.color.b, 0) }
                GradientStop { position: 0.6; color: picture.color }
            }

            StripCounter {
                anchors.fill: parent
                anchors.topMargin: 12 * Style.scaleFactor
                count: traits.isDish ? traits.amount : ""
                minusVisible: traits.isDish && plusVisible
                plusVisible: !traits.hasFlag(BehaviorFlags.NoEditAmount)
                onMinusClicked: if (!root.isLocked) root.removeOne()
                onPlusClicked: if (!root.isLocked) root.addOne()
            }
        }

        RemoveButton {
            anchors.top: parent.top
            anchors.right: parent.right
            anchors.margins: 8 * Style.scaleFactor
            onClicked: root.removeClicked()
        }
    }

    CardText {
        anchors.fill: parent
        anchors.margins: 6 * Style.scaleFactor
        anchors.topMargin: picture.height + 2 * Style.scaleFactor
        anchors.bottomMargin: parent.height - sum.y
        text: root.product ? root.product.name : ""
        size: 15
        font.weight: Font.Medium
    }

    CardText {
        id: sum
        x: 6 * Style.scaleFactor
        y: parent.height - height - 6 * Style.scaleFactor
        width: parent.width - 2 * x
        text: traits.isFreeAward ? qsTr("Award product") : root.product ? Style.price(root.product.sum) : ""
        size: 18
        font.weight: Font.Bold
        maximumLineCount: 1
    }
}
