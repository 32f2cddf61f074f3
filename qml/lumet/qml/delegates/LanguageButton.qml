import QtQuick 2.15
import "qrc:/components"
import "../blocks"

GlassButton {
    id: root

    property string language
    property bool isSelected: false
    readonly property real pressedScale: pressed ? 0.9 : 1
    readonly property string flag: Style.themeImage("languages/%1.png".arg(language))

    objectName: "languageButton"
    kind: GlassButton.DarkGrey
    box: Qt.size(70, 70)
    // Round for a flag or two letters; a whole name needs a pill.
    width: Math.max(height, implicitContentWidth + leftPadding + rightPadding)
    padding: 0
    horizontalPadding: 18 * Style.scaleFactor
    radius: height / 2
    scale: (isSelected ? 1 : 0.7) * pressedScale
    pressDuration: 100
    text: flag ? "" : language
    fontSize: 24
    palette.button: "#CC626262"
    palette.buttonText: Style.lumet.cardText

    RoundedImage {
        anchors.fill: parent
        radius: root.radius
        source: root.flag
    }
}
