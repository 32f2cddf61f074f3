import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

Base.KeyGrid {
    id: root

    property color buttonColor: "#aeadac"
    property color buttonTextColor: "white"

    signal numClicked(string num)
    signal clearClicked()
    signal removeClicked()

    layout: ["← 0 1 2 3 4", "X 5 6 7 8 9"]
    keyWidth: 100 * Style.scaleFactor
    keyHeight: keyWidth
    spacing: 30 * Style.scaleFactor

    onKeyClicked: key === "X" ? clearClicked() : key === "←" ? removeClicked() : numClicked(key)

    delegate: GlassButton {
        text: key
        fontSize: 50
        font.weight: Font.Normal
        padding: 0
        horizontalPadding: 0
        palette.button: root.buttonColor
        palette.buttonText: root.buttonTextColor
        startColor: root.buttonColor
        borderGradient: ["#AAFFFFFF", "#00FFFFFF", "#AAFFFFFF"]
    }
}
