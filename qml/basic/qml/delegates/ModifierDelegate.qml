import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// A chosen option, size or dish in small: its picture, or its name when it has none.
Rectangle {
    id: root

    property QtObject product

    readonly property bool hasPicture: !!product && !product.hasDefaultImage
    readonly property real amount: product && product.amount || 0

    implicitWidth: 100 * Style.scaleFactor
    implicitHeight: 100 * Style.scaleFactor
    radius: 16 * Style.scaleFactor
    color: Style.surfaceLowest

    CardPicture {
        anchors.fill: parent
        radius: root.radius
        source: root.hasPicture ? Style.mediaImage(root.product.imageId) : ""
    }

    CardText {
        anchors.fill: parent
        anchors.margins: 6 * Style.scaleFactor
        text: root.product && !root.hasPicture ? root.product.name : ""
        maximumLineCount: 3
    }

    NumberBadge {
        anchors.right: parent.right
        width: root.width / 4
        visible: root.amount > 1
        text: root.amount
    }
}
