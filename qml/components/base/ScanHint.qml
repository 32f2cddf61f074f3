import QtQuick 2.15
import ".."

// What an empty cart says that only the scanner can fill.
PlainText {
    width: Style.calculatedWindowWidth - 160 * Style.scaleFactor
    text: qsTr("Scan your goods")
    font.pixelSize: 40 * Style.fontScaleFactor
    horizontalAlignment: Text.AlignHCenter
    wrapMode: Text.Wrap
}
