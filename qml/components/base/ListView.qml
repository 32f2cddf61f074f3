import QtQuick 2.15 as Quick
import "impl"

Quick.ListView {
    id: root

    property real availableWidth: width
    property real availableHeight: height
    property real countInViewedArea: 0
    property real additionalCellSize: 0
    readonly property bool isHorizontal: orientation === Quick.ListView.Horizontal
    property real cellWidth: isHorizontal ? cellSize(availableWidth) : availableWidth
    property real cellHeight: isHorizontal ? availableHeight : cellSize(availableHeight)
    property alias movementDuration: scroll.duration
    readonly property alias animRunning: scroll.running

    signal movingEnded()

    function cellSize(available) {
        if (countInViewedArea <= 0)
            return 0
        return (available - spacing * Math.ceil(countInViewedArea - 1) - additionalCellSize) / countInViewedArea
    }

    // Returns where the view will stand.
    function moveToIndex(index, mode = Quick.ListView.Center, offset = 0, immediately = false) {
        return scroll.moveToIndex(index, mode, offset, immediately)
    }

    function moveToPosition(y) {
        scroll.moveTo("contentY", y)
    }

    function moveToXPosition(x) {
        scroll.moveTo("contentX", x)
    }

    onDragStarted: scroll.stop()

    ScrollAnimation {
        id: scroll
        view: root
        isHorizontal: root.isHorizontal
        duration: 600
        onFinished: root.movingEnded()
    }
}
