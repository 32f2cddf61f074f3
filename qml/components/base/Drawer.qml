import QtQuick 2.15

// A popup that slides in from an edge of its parent.
Popup {
    id: root

    enum Direction { Left, Top, Right, Bottom }

    property int direction: Drawer.Direction.Bottom

    x: parent && direction === Drawer.Direction.Right ? parent.width - width : 0
    y: parent && direction === Drawer.Direction.Bottom ? parent.height - height : 0
    closedProperties: ({
        opacity: 0,
        scale: 1,
        x: direction === Drawer.Direction.Left ? -width : direction === Drawer.Direction.Right ? width : 0,
        y: direction === Drawer.Direction.Top ? -height : direction === Drawer.Direction.Bottom ? height : 0
    })
    openAnimation.easing.type: Easing.OutQuad
    closeAnimation.easing.type: Easing.OutQuad
}
