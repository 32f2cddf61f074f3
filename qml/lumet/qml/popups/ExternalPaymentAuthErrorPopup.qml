import QtQuick 2.15
import "../blocks"

LoyaltyPaymentErrorPopup {
    id: root

    signal toIdleClicked()

    text: qsTr("An error occurred with the bonus payment authentication<br>You can try again or accumulate points and pay for the order")

    moreButtons: GlassButton {
        kind: GlassButton.Grey
        box: Qt.size(450, 100)
        text: qsTr("To start page")
        enabled: root.isInteractive
        onClicked: root.toIdleClicked()
    }
}
