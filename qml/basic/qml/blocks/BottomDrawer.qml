import QtQuick 2.15
import "qrc:/components/blocks" as Blocks

// A drawer in the look of this theme.
Blocks.Drawer {
    padding: 0

    background: Item {
        // Its lower corners lie beyond the edge of the screen.
        Panel {
            anchors.fill: parent
            anchors.bottomMargin: -radius
        }
    }
}
