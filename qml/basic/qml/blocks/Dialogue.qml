import QtQuick 2.15
import "qrc:/components/blocks" as Blocks

// A popup in the look of this theme.
Blocks.Popup {
    property alias radius: panel.radius

    padding: 0
    background: Panel { id: panel }
}
