import QtQuick 2.15

// A popup whose answer is carried out once it has closed.
BlurPopup {
    property var yesHandler: null
    property var noHandler: null
    property var closeHandler: null

    function ask(yes) {
        forget()
        yesHandler = yes
        open()
    }

    function answer(handler) {
        closeHandler = handler
        close()
    }

    // Also drops an answer that was given a moment ago.
    function dismiss() {
        forget()
        closeAtOnce()
    }

    function forget() {
        yesHandler = null
        noHandler = null
        closeHandler = null
    }

    onClosed: {
        const handler = closeHandler
        forget()
        if (handler)
            handler()
    }
}
