import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// Leaves the page of a good.
Button {
    objectName: "closeButton"
    x: 30 * Style.scaleFactor
    y: 40 * Style.scaleFactor
    width: 80 * Style.scaleFactor
    height: width
    padding: 0
    horizontalPadding: 0
    radius: width / 2
    borderWidth: 0
    palette.buttonText: "white"
    icon.source: Style.themeImage("backButtonIcon.png", "qrc:/basic/img/cancel.svg")
    icon.width: 48 * Style.scaleFactor
    icon.height: 48 * Style.scaleFactor
}
