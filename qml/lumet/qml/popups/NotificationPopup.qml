import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// A question about the whole visit. After a yes it stays until the screen behind it has changed.
Dialogue {
    id: root

    property var confirmedCallback: () => {}

    width: 900 * Style.scaleFactor
    closeAnimationDuration: 0

    CartResetNotification {
        visible: root.state === "cartResetNotification"
        onConfirm: root.confirmedCallback()
        onCancel: root.close()
    }
}
