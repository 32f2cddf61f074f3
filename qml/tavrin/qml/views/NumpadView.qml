import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."

Base.KeyGrid {
    id: root

    property color buttonColor: Style.tavrin.surfaceLow
    property color buttonTextColor: Style.tavrin.primary

    signal numClicked(string num)
    signal clearClicked()
    signal removeClicked()

    layout: ["1 2 3", "4 5 6", "7 8 9", "X 0 ←"]
    spacing: 30 * Style.tavrin.scaleFactor
    onKeyClicked: {
        if (key === "X")
            clearClicked()
        else if (key === "←")
            removeClicked()
        else
            numClicked(key)
    }

    delegate: Base.ElevationButton {
        text: key
        radius: 20 * Style.tavrin.scaleFactor
        scale: pressed ? 0.95 : 1
        palette.button: root.buttonColor
        palette.buttonText: root.buttonTextColor
        font.family: Fonts.body
        font.pixelSize: 50 * Style.tavrin.fontScaleFactor

        Behavior on scale { NumberAnimation { duration: 150 } }
    }
}
