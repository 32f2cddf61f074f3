import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "qrc:/components/base" as Base

T.AbstractButton {
    id: root

    property real borderWidth: 0
    readonly property color signColor: pressed ? Style.tavrin.surfaceLow : Style.tavrin.primary

    objectName: "infoButton"
    implicitWidth: 65 * Style.tavrin.scaleFactor
    implicitHeight: implicitWidth
    focusPolicy: Qt.NoFocus

    background: Rectangle {
        radius: width / 2
        color: root.pressed ? Style.tavrin.primary : Style.tavrin.background
        border.width: root.borderWidth
        border.color: root.signColor

        Behavior on color { ColorAnimation { duration: 100 } }
    }

    Base.ColoredImage {
        anchors.centerIn: parent
        width: 9 * Style.tavrin.scaleFactor
        height: 35 * Style.tavrin.scaleFactor
        source: "qrc:/tavrin/img/exclamation_mark.svg"
        color: root.signColor
    }
}
