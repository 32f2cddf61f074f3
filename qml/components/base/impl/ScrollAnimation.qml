import QtQuick 2.15

// Scrolls a list or a grid.
NumberAnimation {
    id: root

    required property Flickable view
    required property bool isHorizontal

    function moveTo(axis, position) {
        stop()
        root.property = axis
        from = view[axis]
        to = position
        start()
    }

    function moveToIndex(index, mode, offset, immediately) {
        const axis = isHorizontal ? "contentX" : "contentY"
        stop()
        const start = view[axis]
        view.positionViewAtIndex(index, mode)
        let destination = view[axis]
        if (immediately)
            return destination

        const end = isHorizontal ? view.contentWidth - view.width : view.contentHeight - view.height
        if (destination > 0 && destination < start)
            destination -= offset
        else if (destination < end && destination > start)
            destination += offset
        view[axis] = start
        moveTo(axis, destination)
        return destination
    }

    target: view
    easing.type: Easing.OutQuad
}
