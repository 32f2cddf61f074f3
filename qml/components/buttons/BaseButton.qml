import QtQuick 2.15
import ".."
import "../base" as Base

// The plain button of the older pages.
Rectangle {
    id: root

    property bool hasBorder: false
    property alias text: label.text
    property alias textSize: label.font.pixelSize
    property alias fontColor: label.color
    property alias fontBold: label.font.bold
    property alias capitalization: label.font.capitalization
    property alias widthButton: root.width
    property alias heightButton: root.height

    signal buttonPressed()

    width: 100 * Style.scaleFactor
    height: 50 * Style.scaleFactor
    radius: 15 * Style.scaleFactor
    color: Style.elementBackground
    border.width: hasBorder ? Style.borderWidthValue : 0
    border.color: Style.accent

    Base.PlainText {
        id: label
        anchors.centerIn: parent
        text: " "
        color: Style.buttonText
        font.pixelSize: 20 * Style.scaleFactor
    }

    MouseArea {
        anchors.fill: parent
        onClicked: root.buttonPressed()
    }
}
