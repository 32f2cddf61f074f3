import QtQuick 2.15
import ".."

Rectangle {
    width: Style.calculatedWindowWidth
    height: 120 * Style.scaleFactor
    color: Style.background

    Image {
        anchors.fill: parent
        source: Style.themeImage("headerLogo.png")
        fillMode: Image.PreserveAspectFit
        mipmap: true
    }
}
