import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../buttons"

Rectangle {
    id: root

    property alias picture: image.source
    property alias title: titleText.text
    property alias advice: adviceText.text
    property alias buttonColor: button.color

    signal next()

    color: "white"

    Column {
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width

        Image { id: image; anchors.horizontalCenter: parent.horizontalCenter }
        Gap { size: 128 }
        Caption { id: titleText; size: 40; font.bold: true }
        Gap { size: 48 }
        Caption { id: adviceText; size: 20 }
        Gap { size: 128 }

        FlatButton {
            id: button
            anchors.horizontalCenter: parent.horizontalCenter
            width: 300 * Style.scaleFactor
            height: 75 * Style.scaleFactor
            text: "Оки"
            textSize: 25
            textWeight: Font.Normal
            onClicked: root.next()
        }
    }
}
