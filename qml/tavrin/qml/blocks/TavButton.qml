import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."

Base.FilledButton {
    // Of the text, in design pixels
    property real size: 30

    radius: 20 * Style.tavrin.scaleFactor
    padding: 12 * Style.tavrin.scaleFactor
    horizontalPadding: 24 * Style.tavrin.scaleFactor
    palette.button: Style.tavrin.primary
    palette.buttonText: Style.tavrin.primaryOn
    font.family: Fonts.body
    font.pixelSize: size * Style.tavrin.fontScaleFactor
    font.bold: pressed
}
