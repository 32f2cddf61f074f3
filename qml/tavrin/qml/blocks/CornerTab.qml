import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "qrc:/components/base" as Base

// The way out in the top right corner of a frame.
T.AbstractButton {
    id: root

    property real radius: 50 * Style.tavrin.scaleFactor
    property real outerRadius: radius
    property color color: Style.tavrin.surfaceLow
    property real size: 26
    property url sign: "qrc:/tavrin/img/backArrow.svg"
    property real signSize: 24 * Style.tavrin.scaleFactor

    objectName: "closeButton"
    anchors.top: parent.top
    anchors.right: parent.right
    width: 220 * Style.tavrin.scaleFactor
    height: 70 * Style.tavrin.scaleFactor
    focusPolicy: Qt.NoFocus
    text: qsTr("Cancel")

    background: Base.RoundedRectangle {
        color: root.color
        rightTopRadius: root.outerRadius
        leftBottomRadius: root.radius
    }

    Row {
        anchors.centerIn: parent
        spacing: 14 * Style.tavrin.scaleFactor
        opacity: root.pressed ? 0.6 : 1

        Base.ColoredImage {
            anchors.verticalCenter: parent.verticalCenter
            width: root.signSize
            height: width
            source: root.sign
            color: Style.tavrin.deepGray
        }

        TavText {
            text: root.text
            size: root.size
            color: Style.tavrin.deepGray
        }
    }
}
