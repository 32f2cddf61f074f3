import QtQuick 2.15
import "../popups"

QuitConfirmingDrawer {
    // `stay` is called after every answer but "Yes", if there is one.
    function ask(leave, stay) {
        open()
        yesHandler = leave
        noHandler = stay
        closeHandler = stay
    }

    // An order of nothing is given up unasked.
    function giveUp(leave, stay = null) {
        if (storage.basket.isEmpty)
            leave()
        else
            ask(leave, stay)
    }

    objectName: "quitConfirmingDrawer"
}
