import QtQuick 2.15

// Shows messages in a popup, one after the other: an answer of the back office may bring several.
QtObject {
    id: root

    required property Popup popup
    // What the popup shows while it is closed
    required property var nothing
    property var shown: nothing
    property var waiting: []

    readonly property Connections closing: Connections {
        target: root.popup

        function onClosed() {
            root.shown = root.nothing
            root.advance()
        }
    }

    // `message` names what it has, and the rest is as in `nothing`.
    function add(message) {
        waiting.push(Object.assign({}, nothing, message))
        advance()
    }

    function dismiss() {
        waiting = []
        popup.closeAtOnce()
    }

    // Not while the last message is still leaving
    function advance() {
        if (popup.visible || waiting.length === 0)
            return
        shown = waiting.shift()
        popup.open()
    }
}
