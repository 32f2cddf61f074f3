import QtQuick 2.15
import "qrc:/components"

Image {
    source: Style.themeImage("headerLogo.png", "qrc:/quelm/img/logo.png")
    fillMode: Image.PreserveAspectFit
    horizontalAlignment: Image.AlignLeft
    mipmap: true
}
