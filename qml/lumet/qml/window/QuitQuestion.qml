import QtQuick 2.15
import "../popups"

QuitConfirmingDrawer {
    // `stay` is called after every answer but "Yes".
    function ask(stay) {
        open()
        yesHandler = () => machine.submitEvent("TO_IDLE")
        noHandler = stay
        closeHandler = stay
    }

    objectName: "quitConfirmingDrawer"
}
