import QtQuick 2.15
import "qrc:/components"
import ".."
import "../blocks"

Rectangle {
    id: root

    property string number
    property string hint: "телефон"
    property string formattedText: "+7"
    property bool isError: false

    component FittedText: BodyText {
        width: parent.width
        font.pixelSize: Math.max(1, height)
        fontSizeMode: Text.Fit
        verticalAlignment: Text.AlignVCenter
    }

    radius: 12 * Style.scaleFactor
    color: isError ? "#FFF5F7" : Look.field

    Column {
        anchors.fill: parent
        anchors.margins: 24 * Style.scaleFactor
        anchors.topMargin: 8 * Style.scaleFactor
        anchors.bottomMargin: 16 * Style.scaleFactor

        FittedText {
            height: parent.height * 0.4
            text: root.hint
            color: Look.hint
        }

        FittedText {
            height: parent.height * 0.6
            text: root.formattedText
            color: root.isError ? Look.error : "black"
        }
    }
}
