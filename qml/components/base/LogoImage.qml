import QtQuick 2.15
import ".."

ScalableImage {
    source: Style.themeImage("logo.png")
    visible: status === Image.Ready
    fillMode: Image.PreserveAspectFit
}
