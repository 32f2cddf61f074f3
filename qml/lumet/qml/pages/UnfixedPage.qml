import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/blocks" as Blocks
import "../blocks"

// The card terminal stays broken.
Rectangle {
    id: root

    signal nextClicked()

    color: Style.lumet.backgroundColor

    Blocks.HeaderLogoBlock {}

    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: message.top
        anchors.bottomMargin: 60 * Style.scaleFactor
        box: Qt.size(360, 300)
        builtIn: "qrc:/basic/img/error.svg"
    }

    Caption {
        id: message
        anchors.centerIn: parent
        text: qsTr("unfixedText")
        span: 900
        size: 32
        color: Style.lumet.textColor
    }

    MouseArea {
        anchors.fill: parent
        onClicked: root.nextClicked()
    }
}
