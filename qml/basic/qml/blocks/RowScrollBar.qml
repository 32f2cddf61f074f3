import QtQuick 2.15
import "qrc:/components"

// Shows which part of a row is in view, if that is not all of it.
Item {
    id: root

    property Flickable view

    height: 4 * Style.scaleFactor
    opacity: view.contentWidth > view.width + 1 ? 1 : 0

    Rectangle {
        readonly property real share: Math.min(1, root.view.visibleArea.widthRatio || 0)

        x: Math.max(0, Math.min(1 - share, root.view.visibleArea.xPosition || 0)) * root.width
        width: share * root.width
        height: root.height
        radius: height / 2
        color: Style.primary
        opacity: 0.5
    }
}
