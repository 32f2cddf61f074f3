import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// The card terminal stays broken.
Rectangle {
    id: root

    signal nextClicked()

    color: Style.lumet.backgroundColor

    MouseArea {
        anchors.fill: parent
        onClicked: root.nextClicked()

        Caption {
            anchors.centerIn: parent
            text: qsTr("unfixedText")
            span: 900
            size: 32
            color: Style.lumet.textColor
        }
    }
}
