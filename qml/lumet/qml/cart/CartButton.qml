import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// A raised button on a line of the cart.
Base.ElevationButton {
    radius: Glass.radius
    padding: 0
    horizontalPadding: 8 * Style.scaleFactor
    palette.button: Style.lumet.cartProductButtonColor
    palette.buttonText: Style.lumet.textColor
    font.pixelSize: 18 * Style.fontScaleFactor
}
