import QtQuick 2.15
import "qrc:/components"
import ".."

// Stands in the page's right margin beside a view that goes on. One that is cut between two entries would pass for whole.
Item {
    id: root

    property Flickable view

    objectName: "scrollMark"
    x: parent.width - 40 * Style.scaleFactor
    width: 8 * Style.scaleFactor
    visible: view.visibleArea.heightRatio < 1

    Rectangle {
        y: Math.max(0, Math.min(root.height - height, root.view.visibleArea.yPosition * root.height))
        width: root.width
        height: root.view.visibleArea.heightRatio * root.height
        radius: width / 2
        color: Look.faint
    }
}
