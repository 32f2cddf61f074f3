import QtQuick 2.15
import "../views"

QuitConfirmingDrawer {
    // `stay` is called after every answer but "Yes".
    function ask(stay = null) {
        open()
        yesHandler = () => machine.submitEvent("TO_IDLE")
        noHandler = stay
        closeHandler = stay
    }

    objectName: "quitConfirmingDrawer"
    width: parent.width
}
