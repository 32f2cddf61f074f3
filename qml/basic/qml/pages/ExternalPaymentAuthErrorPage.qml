import QtQuick 2.15

BonusErrorPage {
    errorText: qsTr("An error occurred with the bonus payment authentication<br>You can try again or accumulate points and pay for the order")
    promptText: qsTr("Select an action option:")
    payButton.text: qsTr("Accumulate bonuses and pay")
    retryButton.text: qsTr("To retry")
    toIdleButton.text: qsTr("To start page")
    enabled: !machine.AUTH_PROC
}
