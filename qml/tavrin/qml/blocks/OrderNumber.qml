import QtQuick 2.15
import "qrc:/components"
import ".."

// As large as it is meant to be, or as fits.
TavText {
    text: core.currentOrderNumber
    font.family: Fonts.digits
    font.weight: Font.Black
    wrapMode: Text.NoWrap
    fontSizeMode: Text.HorizontalFit
    minimumPixelSize: 32 * Style.tavrin.fontScaleFactor
}
