import QtQuick 2.15
import "../views"

// Any touch keeps the visit going, so "Yes" has nothing to do.
SessionExpiredWarningDrawer {
    id: root

    readonly property Connections warning: Connections {
        target: machine

        function onUserSessionAboutToEnd() {
            root.open()
            root.noHandler = () => machine.submitEvent("TO_IDLE")
        }
    }

    objectName: "sessionExpiredWarningDrawer"
    width: parent.width
}
