import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// An AnimatedText in a pill.
Rectangle {
    property alias text: input.originText
    property alias input: input

    Layout.alignment: Qt.AlignHCenter
    implicitWidth: 560 * Style.scaleFactor
    implicitHeight: 120 * Style.scaleFactor
    radius: height / 2
    color: Style.surfaceLowest
    border.width: 2 * Style.borderWidthValue
    border.color: input.isError ? Style.error : Style.surfaceHighest

    AnimatedText {
        id: input
        objectName: "input"
        anchors.fill: parent
        anchors.leftMargin: 32 * Style.scaleFactor
        anchors.rightMargin: anchors.leftMargin
        font.pixelSize: 48 * Style.fontScaleFactor
    }
}
