import QtQuick 2.15
import "qrc:/components"
import "../delegates"

RelatedPane {
    id: root

    readonly property real pictureHeight: picture.source.toString() === "" ? 0 : 480 * Style.scaleFactor

    title: qsTr("With this dish they also take")
    skipText: qsTr("No, thanks")
    // Picture, title and shelf stand together in the middle of the room above the button.
    titleTop: pictureHeight + Math.max(0, height - pictureHeight - shelf.height - 260 * Style.scaleFactor) / 2

    Image {
        id: picture
        parent: root
        y: root.titleTop - root.pictureHeight
        width: root.width
        height: Math.max(0, root.pictureHeight - 32 * Style.scaleFactor)
        source: Style.themeImage("related_products.png")
        sourceSize.height: 448 * Style.scaleFactor
        fillMode: Image.PreserveAspectFit
        autoTransform: true
        asynchronous: true
    }

    CardShelf {
        id: shelf
        anchors.horizontalCenter: parent.horizontalCenter
        y: 16 * Style.scaleFactor
        availableWidth: root.width
        model: root.model

        delegate: CardCell {
            ProductCard {
                anchors.fill: parent
                onClicked: root.productClicked(product)
            }
        }
    }
}
