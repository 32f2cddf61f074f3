import QtQuick 2.15
import "qrc:/components"
import "../views"

// The menu's own footer: the basket preview above the sum and the ways on and back.
CartPreviewFooter {
    id: root

    property alias basketPreviewView: preview
    property alias backText: backButton.text
    property alias nextText: nextButton.text
    property alias totalText: total.text

    readonly property real margin: 22.5 * Style.scaleFactor

    signal back()
    signal next()
    signal productRemoveClicked(var product)

    implicitHeight: previewArea.height + bar.height
    padding: 0
    isControlButtonVisible: settings.cartPreviewMode !== "alwaysShowIfCartNotEmpty"
    isInteractive: isControlButtonVisible && settings.cartPreviewMode !== "alwaysHide"

    Item {
        id: previewArea
        width: parent.width
        height: root.isExpanded ? preview.height + 2 * root.margin : 10 * Style.scaleFactor
        visible: height > root.margin
        clip: true

        Behavior on height {
            NumberAnimation { duration: 600; easing.type: Easing.OutExpo }
        }

        BasketPreviewView {
            id: preview
            x: root.margin
            y: root.margin
            width: parent.width - 2 * root.margin
            height: 240 * Style.scaleFactor
            onDishRemoveClicked: root.productRemoveClicked(storage.basket.get(index))
        }

        ScrollHints {
            y: preview.y - 10 * Style.scaleFactor
            width: parent.width
            height: preview.height + 20 * Style.scaleFactor
            view: preview
            color: root.color
            scrollBar.visible: false
            onLeftClicked: preview.toLeft(preview.firstVisibleIndex() - 1, 0.5)
            onRightClicked: preview.toRight(preview.lastVisibleIndex() + 1, 0.5)
        }
    }

    Item {
        id: bar
        y: previewArea.height
        width: parent.width
        height: 120 * Style.scaleFactor

        FooterButton {
            id: backButton
            objectName: "backButton"
            x: root.margin
            y: root.margin
            onClicked: root.back()
        }

        Column {
            anchors.centerIn: parent
            visible: storage.basket.count > 0

            CardText {
                anchors.horizontalCenter: parent.horizontalCenter
                text: Style.price(storage.basket.sum)
                size: 25
                font.weight: Font.Bold
            }

            CardText {
                id: total
                anchors.horizontalCenter: parent.horizontalCenter
                size: 12
            }
        }

        FooterButton {
            id: nextButton
            objectName: "nextButton"
            x: parent.width - width - root.margin
            y: root.margin
            visible: storage.basket.sum > 0 || storage.basket.count > 0
            primary: true
            onClicked: root.next()
        }
    }
}
