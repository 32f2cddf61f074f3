import QtQml 2.15

// The answer to a question that a popup asks. The chosen handler runs once, after the popup has closed.
QtObject {
    id: root

    // Has `noHandler`, `yesHandler` and `closeHandler` itself, since a function cannot be assigned through an alias.
    required property QtObject popup
    property bool answered: false

    readonly property Connections connections: Connections {
        target: root.popup

        // Asked again before it had closed: the old answer does not count for the new question.
        function onOpening() {
            if (root.answered)
                root.popup.closeHandler = null
            root.answered = false
        }

        function onClosed() {
            const handler = root.popup.closeHandler
            root.forget() // first, since the handler may ask the next question
            if (handler)
                handler()
        }
    }

    function answer(handler) {
        // A second tap must not change the answer while the popup closes.
        if (!popup.isOpen)
            return
        answered = true
        popup.closeHandler = handler
        popup.close()
    }

    // Closes the popup and runs nothing, not even an answer that was already given.
    function dismiss() {
        forget()
        popup.close()
    }

    function forget() {
        answered = false
        popup.noHandler = null
        popup.yesHandler = null
        popup.closeHandler = null
    }
}
