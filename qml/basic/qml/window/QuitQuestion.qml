import QtQuick 2.15
import "qrc:/components/base" as Base
import "../views"

// Asks before an order is given up.
QuitConfirmingDrawer {
    id: root

    required property Base.PageStack stack

    // The question belongs to the page behind it.
    readonly property Connections paging: Connections {
        target: root.stack
        function onCurrentItemChanged() { root.dismiss() }
    }

    function leaveMenu() {
        machine.submitEvent("TO_IDLE")
    }

    // `leave` is called after "Yes", and `stay` after every other answer.
    function ask(leave = leaveMenu, stay = null) {
        open()
        yesHandler = leave
        noHandler = stay
        closeHandler = stay
    }

    function askUnlessEmpty(leave = leaveMenu, stay = null) {
        if (storage.basket.isEmpty)
            leave()
        else
            ask(leave, stay)
    }

    objectName: "quitConfirmingDrawer"
    width: parent.width
}
