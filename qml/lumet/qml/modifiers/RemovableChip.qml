import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// An ingredient, struck through when the guest leaves it out. It is as wide either way.
Base.WaveButton {
    id: root

    property bool isRemoved: false
    readonly property real iconRoom: 28 * Style.scaleFactor + spacing

    objectName: "chip"
    implicitHeight: 60 * Style.scaleFactor
    leftPadding: 40 * Style.scaleFactor + (isRemoved ? iconRoom / 2 : 0)
    rightPadding: 80 * Style.scaleFactor + iconRoom - leftPadding
    radius: height / 2
    shadowEnabled: false
    palette.button: "#60000000"
    palette.buttonText: "white"
    font.pixelSize: 20 * Style.fontScaleFactor
    font.weight: Font.Medium

    Picture {
        anchors.verticalCenter: parent.verticalCenter
        anchors.right: parent.right
        anchors.rightMargin: 40 * Style.scaleFactor
        visible: !root.isRemoved
        box: Qt.size(28, 28)
        builtIn: "qrc:/lumet/icons/close_20px.svg"
    }

    Rectangle {
        anchors.centerIn: parent
        anchors.verticalCenterOffset: 2 * Style.scaleFactor
        width: root.contentItemText.width
        height: 2 * Style.scaleFactor
        visible: root.isRemoved
        color: root.palette.buttonText
    }
}
