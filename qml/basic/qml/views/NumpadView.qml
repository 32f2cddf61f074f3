import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../delegates"

Base.KeyGrid {
    id: root

    property color buttonColor: Style.surfaceLow
    property color buttonTextColor: Style.primary

    signal numClicked(string num)
    signal clearClicked()
    signal removeClicked()

    Layout.alignment: Qt.AlignHCenter
    // The keys exist only while they are shown.
    layout: visible ? ["1 2 3", "4 5 6", "7 8 9", "X 0 <"] : []
    keyWidth: 120 * Style.scaleFactor
    keyHeight: keyWidth
    spacing: 30 * Style.scaleFactor
    onKeyClicked: key === "X" ? clearClicked() : key === "<" ? removeClicked() : numClicked(key)

    delegate: KeyboardButton {
        text: key
        radius: 20 * Style.scaleFactor
        font.pixelSize: 50 * Style.fontScaleFactor
        pressedScale: 0.95
        palette.button: root.buttonColor
        palette.buttonText: root.buttonTextColor
    }
}
