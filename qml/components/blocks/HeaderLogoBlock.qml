import QtQuick 2.15
import ".."

// The restaurant's picture across the top of a page, as the themes' own headers show it.
Image {
    width: Style.calculatedWindowWidth
    height: 250 * Style.scaleFactor
    source: Style.themeImage("headerLogo.png")
    fillMode: Image.PreserveAspectCrop
    autoTransform: true
    mipmap: true
}
