import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// Round keys over a space bar. "Shift", "Language" and "Backspace" are keys too, and "Blank" keeps a place free.
Base.KeyGrid {
    id: root

    property var lowerCaseRows: []
    property var upperCaseRows: lowerCaseRows.map(row => row.split(" ").map(key => key.length > 1 ? key : key.toUpperCase()))
    property string spaceText: "Space"
    property color buttonColor: "#aeadac"
    property color buttonTextColor: "white"
    property alias delegatePreferredWidth: root.keyWidth
    property alias delegatePreferredHeight: root.keyHeight
    property bool upperCaseForNextWord: true
    property bool startWithUpperCase: false
    property bool upperCase: startWithUpperCase

    readonly property var icons: ({
        Backspace: { source: "qrc:/lumet/img/keyboard_backspace.svg", width: 37, height: 23 },
        Shift: { source: "qrc:/lumet/img/shift.svg", width: 35, height: 28 },
        Language: { source: "qrc:/lumet/icons/language_24px.svg", width: 35, height: 35 }
    })

    signal add(string text)
    signal removeClicked()
    signal languageClicked()

    layout: (upperCase ? upperCaseRows : lowerCaseRows).concat("Space")
    spans: ({ Space: lowerCaseRows.length > 0 ? lowerCaseRows[0].split(" ").length : 1 })
    keyWidth: 70 * Style.scaleFactor
    keyHeight: 70 * Style.scaleFactor
    spacing: 10 * Style.scaleFactor

    onKeyClicked: {
        if (key === "Shift") {
            upperCase = !upperCase
        } else if (key === "Language") {
            languageClicked()
        } else if (key === "Backspace") {
            removeClicked()
        } else {
            add(key === "Space" ? " " : key)
            upperCase = key === "Space" && upperCaseForNextWord
        }
    }

    delegate: Base.WaveButton {
        readonly property var symbol: root.icons[key] || null

        visible: key !== "Blank"
        text: symbol ? "" : key === "Space" ? root.spaceText : key
        padding: 0
        horizontalPadding: 0
        radius: height / 2
        scale: pressed ? 0.95 : 1
        shadowEnabled: false
        palette.button: symbol ? "#66000000" : root.buttonColor
        palette.buttonText: symbol ? "white" : root.buttonTextColor
        font.pixelSize: 30 * Style.fontScaleFactor
        icon.source: symbol ? symbol.source : ""
        icon.width: symbol ? symbol.width * Style.scaleFactor : 0
        icon.height: symbol ? symbol.height * Style.scaleFactor : 0
    }
}
