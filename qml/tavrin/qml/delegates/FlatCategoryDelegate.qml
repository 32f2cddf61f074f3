import QtQuick 2.15
import "qrc:/components"
import "../blocks"

Card {
    id: root

    property alias imageId: picture.imageId
    property alias picture: picture
    property bool selected: false

    objectName: "category"
    height: 86 * Style.tavrin.scaleFactor
    padding: 4 * Style.tavrin.scaleFactor
    radius: 13 * Style.tavrin.scaleFactor
    borderWidth: 4 * Style.tavrin.scaleFactor
    borderColor: selected ? Style.tavrin.primary : Style.tavrin.background

    contentItem: Item {
        MenuPicture {
            id: picture
            width: 130 * Style.tavrin.scaleFactor
            height: parent.height
            radius: 0
        }

        NameText {
            anchors.fill: parent
            anchors.leftMargin: picture.width
            anchors.rightMargin: 8 * Style.tavrin.scaleFactor
            text: root.text
            size: 28
            color: root.selected ? Style.tavrin.primaryOn : Style.tavrin.surfaceOn
            maximumLineCount: 2
            lineHeight: 0.85
            wrapMode: Text.WordWrap
            fontSizeMode: Text.Fit

            Behavior on color { ColorAnimation { duration: 150 } }
        }
    }
}
