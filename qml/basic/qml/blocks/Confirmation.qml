import QtQml 2.15

// The answer to a question that a popup asks. The chosen handler runs once, after the popup has closed.
QtObject {
    id: root

    required property QtObject popup
    property var noHandler: null
    property var yesHandler: null
    // Runs when the popup is closed without an answer.
    property var closeHandler: null
    property bool answered: false

    readonly property Connections connections: Connections {
        target: root.popup

        // Asked again before it had closed: the old answer does not count for the new question.
        function onOpening() {
            if (root.answered)
                root.closeHandler = null
            root.answered = false
        }

        function onClosed() {
            const handler = root.closeHandler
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
        closeHandler = handler
        popup.close()
    }

    // Closes the popup and runs nothing, not even an answer that was already given.
    function dismiss() {
        forget()
        popup.close()
    }

    function forget() {
        answered = false
        noHandler = null
        yesHandler = null
        closeHandler = null
    }
}
