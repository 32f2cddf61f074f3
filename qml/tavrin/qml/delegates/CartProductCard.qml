import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

CartRow {
    id: root

    signal removeClicked()
    signal setupClicked()

    objectName: "line"
    price.value: product ? product.sum : 0
    // Above the counter
    nameText.width: width - nameText.x - 20 * Style.tavrin.scaleFactor
    onClicked: {
        if (!product.addedRemotely && (product instanceof CppPackage || product.hasModifiers || product.hasSizes))
            setupClicked()
    }

    Item {
        x: root.picture.x
        y: root.picture.y
        width: root.picture.width

        RemoveCross { onClicked: root.removeClicked() }
    }

    CartProductSelectedModifiers {
        x: root.nameText.x
        y: root.nameText.y + root.nameText.height + 12 * Style.tavrin.scaleFactor
        width: (counter.visible ? counter.x - 15 * Style.tavrin.scaleFactor : root.width) - x
        line: root.product
    }

    LineCounter {
        id: counter
        anchors.verticalCenter: parent.verticalCenter
        x: parent.width - width - 20 * Style.tavrin.scaleFactor
        width: 158 * Style.tavrin.scaleFactor
        height: 55 * Style.tavrin.scaleFactor
        line: root.product
        circleSize: 50 * Style.tavrin.scaleFactor
        circleColor: "transparent"
        onRemoveClicked: root.removeClicked()
    }
}
