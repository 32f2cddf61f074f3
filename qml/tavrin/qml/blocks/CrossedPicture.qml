import QtQuick 2.15
import "qrc:/components"

// The picture of an option, struck out while it stands for an ingredient that is left out.
Item {
    id: root

    property alias imageId: picture.imageId
    property alias radius: picture.radius
    property bool crossed: false

    MenuPicture {
        id: picture
        anchors.fill: parent
        opacity: root.crossed ? 0.7 : 1
    }

    Repeater {
        model: root.crossed ? [45, -45] : []

        Rectangle {
            x: (root.width - width) / 2
            y: (root.height - height) / 2
            width: root.width
            height: 4 * Style.tavrin.scaleFactor
            radius: height / 2
            rotation: modelData
            color: Style.tavrin.midGray
            antialiasing: true
        }
    }
}
