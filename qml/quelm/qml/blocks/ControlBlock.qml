import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"

// The bar at the bottom of a screen.
T.Pane {
    id: root

    default property alias buttons: row.data

    implicitWidth: 1080 * Style.scaleFactor
    implicitHeight: 260 * Style.scaleFactor
    padding: 80 * Style.scaleFactor
    topPadding: 60 * Style.scaleFactor

    background: Rectangle {
        color: "white"
        border.color: Qt.rgba(0, 0, 0, 0.17)
    }

    contentItem: Item {
        Row {
            id: row
            x: (root.width - root.implicitWidth) / 2 // on a wide screen, in the middle
            height: parent.height
            spacing: 30 * Style.scaleFactor
        }
    }
}
