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
    padding: 0
    horizontalPadding: 4 * Style.scaleFactor
    radius: height / 2
    scale: (isSelected ? 1 : 0.7) * pressedScale
    pressDuration: 100
    text: flag ? "" : language
    fontSize: 24
    palette.button: "#CC626262"
    palette.buttonText: Style.lumet.cardText
    // A whole name is made small rather than cut.
    contentItemText.wrapMode: Text.NoWrap
    contentItemText.fontSizeMode: Text.HorizontalFit
    contentItemText.minimumPixelSize: 10 * Style.fontScaleFactor

    RoundedImage {
        anchors.fill: parent
        radius: root.radius
        source: root.flag
    }
}
