import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../views"

BlurPopup {
    id: root

    property QtObject product

    function openProduct(product) {
        root.product = product
        open()
    }

    width: 900 * Style.tavrin.scaleFactor
    height: content.height
    radius: 28 * Style.tavrin.scaleFactor
    borderWidth: 0
    closeOnPressOutside: true
    onOpening: content.active = true
    onClosed: content.active = false

    Loader {
        id: content
        width: root.width
        active: false

        sourceComponent: ProductInfoContent {
            product: root.product
            onCloseClicked: root.close()
        }
    }

    Pressable {
        objectName: "closeButton"
        anchors.right: parent.right
        width: 100 * Style.tavrin.scaleFactor
        height: width
        padding: 35 * Style.tavrin.scaleFactor
        onClicked: root.close()

        contentItem: Picture { source: "qrc:/tavrin/img/close.svg" }
    }
}
