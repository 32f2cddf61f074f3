import QtQuick 2.15
import QtQuick.Layouts 1.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

// The display above a keypad.
Panel {
    id: root

    property string sourceText
    // Shown until something is entered.
    property string mask
    property int maxSourceTextLength: 999999
    property bool isError: false
    // Sets `text` from `sourceText`.
    property var maskHandler: () => { root.text = root.sourceText }
    property alias text: caption.text

    function add(num) {
        if (sourceText.length < maxSourceTextLength)
            sourceText += num
    }

    function remove() {
        sourceText = sourceText.slice(0, -1)
    }

    function clear() {
        sourceText = ""
    }

    function updateText() {
        if (sourceText === "")
            text = mask
        else
            maskHandler()
    }

    // A handler for masks whose dashes stand for digits.
    function fillMask() {
        text = Rules.masked(mask, sourceText)
    }

    Layout.alignment: Qt.AlignHCenter
    implicitWidth: 560 * Style.scaleFactor
    implicitHeight: 80 * Style.scaleFactor
    border.width: isError ? 2 : 0
    border.color: Style.error
    onSourceTextChanged: updateText()
    onMaskChanged: updateText()

    Caption {
        id: caption
        anchors.fill: parent
        size: 50
        font.letterSpacing: 4 * Style.fontScaleFactor
        fontSizeMode: Text.Fit
        color: root.isError ? Style.error : Style.surfaceOn
    }

    Component.onCompleted: updateText()
}
