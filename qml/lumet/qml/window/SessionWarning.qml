import QtQuick 2.15
import "../popups"

// Any touch keeps the visit going, so "Yes" has nothing to do.
SessionExpiredWarningDrawer {
    id: root

    objectName: "sessionExpiredWarningDrawer"

    Connections {
        target: machine

        function onUserSessionAboutToEnd() {
            root.open()
            root.noHandler = () => machine.submitEvent("TO_IDLE")
        }
    }
}
