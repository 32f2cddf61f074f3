import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "animatedText"

// Shows what is typed: characters fade in, and fall out when they are erased.
Item {
    id: root

    property string originText
    property string mask
    property string maskSymb: "-"
    readonly property bool maskMode: mask !== ""
    property int maxSourceTextLength: 999999
    property bool isError: false
    property color textColor: isError ? Style.error : Style.surfaceOn
    property font font
    // Of each character's cell; 0 is its natural size.
    property real preferredDelegateWidth: 0
    property real preferredDelegateHeight: 0
    property int animationDuration: 200

    readonly property string text: maskMode ? Rules.masked(mask, originText, maskSymb) : originText

    function add(characters) {
        if (originText.length < maxSourceTextLength)
            originText += characters
    }

    function remove() {
        originText = originText.slice(0, -1)
    }

    function clear() {
        originText = ""
    }

    function updateCells() {
        for (let i = cells.count - 1; i >= 0; --i) {
            if (cells.get(i).character === text[i])
                continue
            if (visible && cells.get(i).typed)
                letFall(repeater.itemAt(i))
            cells.remove(i)
            if (i < text.length)
                cells.insert(i, cellAt(i))
        }
        while (cells.count < text.length)
            cells.append(cellAt(cells.count))
    }

    function cellAt(position) {
        return { character: text[position], typed: text[position] !== mask[position] }
    }

    function letFall(cell) {
        fallingCharacter.createObject(root, {
            text: cell.text, x: row.x + cell.x, y: row.y + cell.y, width: cell.width, height: cell.height
        })
    }

    implicitWidth: row.width
    implicitHeight: row.height
    clip: row.width > width
    onTextChanged: updateCells()

    Row {
        id: row
        // The end of a text that is too long stays in view.
        x: Math.min((root.width - width) / 2, root.width - width)
        anchors.verticalCenter: parent.verticalCenter

        Repeater {
            id: repeater
            model: ListModel { id: cells }

            SlotTextDelegate {
                width: root.preferredDelegateWidth || implicitWidth
                height: root.preferredDelegateHeight || implicitHeight
                text: model.character
                font: root.font
                color: root.textColor
                fadeDuration: model.typed ? root.animationDuration : 0
            }
        }
    }

    Component {
        id: fallingCharacter

        SlotDeathDelegate {
            font: root.font
            color: root.textColor
            duration: root.animationDuration
        }
    }

    Component.onCompleted: updateCells()
}
