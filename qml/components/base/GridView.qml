import QtQuick 2.15 as Quick
import "impl"

Quick.GridView {
    id: root

    property real columns: 0
    property real rows: 0
    property real horizontalSpacing: 0
    property real verticalSpacing: 0
    property real additionalCellWidth: 0
    property real additionalCellHeight: 0
    property real delegateWidth: cellWidth - horizontalSpacing
    property real delegateHeight: cellHeight - verticalSpacing
    readonly property alias animRunning: scroll.running

    // Returns where the view will stand.
    function moveToIndex(index, mode = Quick.GridView.Center, offset = 0, immediately = false) {
        return scroll.moveToIndex(index, mode, offset, immediately)
    }

    cellWidth: columns > 0 ? (width - additionalCellWidth) / columns : 100
    cellHeight: rows > 0 ? (height - additionalCellHeight) / rows : 100

    onDragStarted: scroll.stop()

    ScrollAnimation {
        id: scroll
        view: root
        isHorizontal: root.flow === Quick.GridView.FlowTopToBottom
        duration: 500
    }
}
