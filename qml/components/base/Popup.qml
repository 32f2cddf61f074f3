import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import ".."

// A pane over the dimmed window. Its `state` is left to whoever builds on it.
Item {
    id: root

    default property alias contentData: pane.contentData
    property alias background: pane.background
    property alias contentItem: pane.contentItem
    property alias contentWidth: pane.contentWidth
    property alias contentHeight: pane.contentHeight
    property alias padding: pane.padding
    property alias leftPadding: pane.leftPadding
    property alias topPadding: pane.topPadding
    property alias rightPadding: pane.rightPadding
    property alias bottomPadding: pane.bottomPadding
    property alias leftInset: pane.leftInset
    property alias topInset: pane.topInset
    property alias rightInset: pane.rightInset
    property alias bottomInset: pane.bottomInset
    readonly property alias availableWidth: pane.availableWidth
    readonly property alias availableHeight: pane.availableHeight
    readonly property alias contentScale: pane.scale

    property alias backgroundShadow: shade.background
    property real shadowBeginOpacity: 0
    property real shadowEndOpacity: 0.5
    property bool closeOnPressOutside: false

    // The pane's opacity, scale and offset at both ends of the way
    property var openedProperties: ({ opacity: 1, scale: 1, x: 0, y: 0 })
    property var closedProperties: ({ opacity: 0, scale: 0, x: 0, y: 0 })
    property int openAnimationDuration: 400
    property int closeAnimationDuration: 400
    readonly property alias openAnimation: openAnimation
    readonly property alias closeAnimation: closeAnimation

    readonly property bool isOpen: way.isOpen
    readonly property bool moving: openAnimation.running || closeAnimation.running

    signal opening()
    signal opened()
    signal closing()
    signal closed()

    function open() {
        if (isOpen)
            return
        closeAnimation.stop()
        way.isOpen = true
        visible = true
        openAnimation.start()
        opening()
    }

    function close() {
        if (!isOpen)
            return
        openAnimation.stop()
        way.isOpen = false
        closeAnimation.start()
        closing()
    }

    // Ends as close() does, but before it returns.
    function closeAtOnce() {
        close()
        if (!closeAnimation.running)
            return
        closeAnimation.stop()
        way.finishClosing()
    }

    function closeAndThen(callback) {
        if (isOpen || closeAnimation.running)
            way.callbacks.push(callback)
        else
            Qt.callLater(() => callback())
        close()
    }

    implicitWidth: pane.implicitWidth
    implicitHeight: pane.implicitHeight
    visible: false

    QtObject {
        id: way

        property bool isOpen: false
        // 0 closed, 1 open
        property real share: 0
        property var callbacks: []

        function between(closed, opened) {
            return closed + (opened - closed) * share
        }

        function valueOf(name) {
            return between(root.closedProperties[name], root.openedProperties[name])
        }

        function positionInWindow(axis) {
            let position = 0
            for (let item = root; item && item.objectName !== "themeLoader"; item = item.parent)
                position += item[axis]
            return position
        }

        function finishClosing() {
            share = 0
            root.visible = false
            for (const callback of callbacks.splice(0))
                Qt.callLater(() => callback())
            root.closed()
        }
    }

    NumberAnimation {
        id: openAnimation
        target: way
        property: "share"
        to: 1
        duration: root.openAnimationDuration
        easing.type: Easing.OutCubic
        onFinished: root.opened()
    }

    NumberAnimation {
        id: closeAnimation
        target: way
        property: "share"
        to: 0
        duration: root.closeAnimationDuration
        easing.type: Easing.OutCubic
        onFinished: way.finishClosing()
    }

    T.Control {
        id: shade

        x: -way.positionInWindow("x")
        y: -way.positionInWindow("y")
        width: Style.calculatedWindowWidth
        height: Style.calculatedWindowHeight
        opacity: way.between(root.shadowBeginOpacity, root.shadowEndOpacity)
        background: Rectangle { color: "black" }
    }

    MouseArea {
        objectName: "outside"
        anchors.fill: shade
        onClicked: if (root.closeOnPressOutside) root.close()
    }

    T.Pane {
        id: pane

        x: way.valueOf("x")
        y: way.valueOf("y")
        width: root.width
        height: root.height
        implicitWidth: contentWidth + leftPadding + rightPadding
        implicitHeight: contentHeight + topPadding + bottomPadding
        opacity: way.valueOf("opacity")
        scale: way.valueOf("scale")
        background: Rectangle { color: Style.background }
    }

    // The second half of a double tap answers nothing, neither while the pane comes nor while it leaves.
    MouseArea {
        anchors.fill: shade
        visible: !root.isOpen || root.moving
    }
}
