import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

Base.RoundedRectangle {
    id: root

    property bool framed: true

    signal add(string text)
    signal removeClicked()

    leftTopRadius: 33 * Style.tavrin.scaleFactor
    rightTopRadius: 33 * Style.tavrin.scaleFactor

    Base.KeyGrid {
        anchors.centerIn: parent
        layout: [
            "1 2 3 4 5 6 7 8 9 0",
            "Q W E R T Y U I O P",
            "A S D F G H J K L Z",
            "X C V B N M . _ ! ?",
            "# $ % = / * ~ Backspace",
            "- ( ) < > @ Space"
        ]
        spans: ({ Backspace: 3, Space: 4 })
        keyWidth: 72.39 * Style.tavrin.scaleFactor
        keyHeight: 86.59 * Style.tavrin.scaleFactor
        spacing: 12 * Style.tavrin.scaleFactor
        onKeyClicked: key === "Backspace" ? root.removeClicked() : root.add(key === "Space" ? " " : key)

        delegate: KeyboardButton {
            text: key === "Backspace" ? "" : key === "Space" ? qsTr("SPACE") : key
            icon.source: key === "Backspace" ? "qrc:/basic/img/backspace_outlined_48px.svg" : ""
            font.pixelSize: (key === "Space" ? 32 : 45) * Style.tavrin.fontScaleFactor
            palette.button: "white"
            framed: root.framed
        }
    }
}
