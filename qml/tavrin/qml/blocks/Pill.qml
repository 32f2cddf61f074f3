import QtQuick 2.15
import "qrc:/components"

// The button of footers and popups.
TavButton {
    property bool secondary: false

    implicitWidth: 431 * Style.tavrin.scaleFactor
    implicitHeight: 86 * Style.tavrin.scaleFactor
    radius: height
    palette.button: secondary ? Style.tavrin.surfaceLow : Style.tavrin.primary
    palette.buttonText: enabled ? Style.tavrin.primaryOn : Style.tavrin.midGray
    contentItemText.fontSizeMode: Text.Fit
    contentItemText.minimumPixelSize: 16 * Style.tavrin.fontScaleFactor
}
