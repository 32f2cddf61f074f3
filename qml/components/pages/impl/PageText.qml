import QtQuick 2.15
import "../.."
import "../../base" as Base

Base.PlainText {
    anchors.horizontalCenter: parent.horizontalCenter
    width: Style.calculatedWindowWidth - 80 * Style.scaleFactor
    font.pixelSize: 30 * Style.fontScaleFactor
    horizontalAlignment: Text.AlignHCenter
    wrapMode: Text.Wrap
}
