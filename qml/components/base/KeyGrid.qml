import QtQuick 2.15
import ".."

// Centred rows of keys. The delegate is a button; it finds its key in `key` and is sized by the grid.
Column {
    id: root

    // One entry for each row: a list of keys, or a text with blanks between them
    property var layout: []
    // How many columns a key takes, where that is not one
    property var spans: ({})
    property real keyWidth: 120 * Style.scaleFactor
    property real keyHeight: 120 * Style.scaleFactor
    property real columnSpacing: spacing
    property Component delegate

    signal keyClicked(string key)

    Repeater {
        // Rows and keys are counted, so that another layout of the same shape only changes their texts.
        model: root.layout.length

        Row {
            id: row

            readonly property var entry: root.layout[index] || []
            readonly property var keys: typeof entry === "string" ? entry.split(" ") : entry

            anchors.horizontalCenter: parent.horizontalCenter
            spacing: root.columnSpacing

            Repeater {
                model: row.keys.length

                Loader {
                    id: cell

                    readonly property string key: row.keys[index] || ""

                    objectName: "key_" + key
                    width: (root.keyWidth + row.spacing) * (root.spans[key] || 1) - row.spacing
                    height: root.keyHeight
                    sourceComponent: root.delegate
                    // Not clicked(): a button keeps the second half of a double click to itself, and "00" would be "0".
                    onLoaded: item.released.connect(() => root.keyClicked(cell.key))
                }
            }
        }
    }
}
