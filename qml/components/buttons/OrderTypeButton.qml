import QtQuick 2.15
import ".."
import "../base" as Base

// The order type button of the older pages.
Rectangle {
    id: root

    property alias pathToImage: picture.source
    property alias text: label.text

    signal orderChecked()

    radius: 10 * Style.scaleFactor
    color: Style.elementBackground
    border.color: Style.accent

    Base.ColoredImage {
        id: picture
        anchors.centerIn: parent
        width: parent.width / 2
        height: parent.height / 2
        source: Style.themeImage("404.png")
        color: Style.dishCardItemColor
    }

    Base.PlainText {
        id: label
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 6 * Style.fontScaleFactor
        text: qsTr("Element was not loaded")
        font.pixelSize: 15 * Style.fontScaleFactor
    }

    MouseArea {
        anchors.fill: parent
        onClicked: root.orderChecked()
    }
}
