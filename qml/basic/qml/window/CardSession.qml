import QtQuick 2.15
import QtQml 2.15

// What the buttons of an extendable card do this time, as whoever opens it has decided.
QtObject {
    id: root

    required property Item card
    property var backHandler: null
    property var nextHandler: null
    // Runs once the card has closed.
    property var closeHandler: null
    // The tile that the card has grown out of, which is not drawn meanwhile
    property Item hiddenItem: null

    readonly property Binding hiding: Binding {
        target: root.hiddenItem
        property: "opacity"
        value: 0
        when: root.hiddenItem !== null
        restoreMode: Binding.RestoreBindingOrValue
    }

    readonly property Connections connections: Connections {
        target: root.card

        function onBack() { root.answer(root.backHandler) }
        function onNext() { root.answer(root.nextHandler) }

        function onClosed() {
            const handler = root.closeHandler
            root.forget()
            root.card.visible = false
            root.card.cleanUp()
            if (handler)
                handler()
        }
    }

    function begin(item, back, next) {
        hiddenItem = item
        backHandler = back
        nextHandler = next
    }

    // One opening has one answer.
    function answer(handler) {
        backHandler = null
        nextHandler = null
        if (handler)
            handler()
    }

    function forget() {
        begin(null, null, null)
        closeHandler = null
    }

    // Closes the card at once, and nothing comes of it.
    function dismiss() {
        forget()
        if (card.isOpen)
            card.closeToCartCard(undefined, true)
    }
}
