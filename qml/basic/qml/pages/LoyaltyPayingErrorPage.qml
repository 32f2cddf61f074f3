import QtQuick 2.15

BonusErrorPage {
    property bool isInteractive: true

    errorText: qsTr("An error occurred with the bonus payment<br>You can try again or accumulate points and pay for the order")
    promptText: qsTr("Select an action option:")
    payButton.text: qsTr("Accumulate bonuses and pay")
    retryButton.text: qsTr("To retry")
    retryButton.busy: !isInteractive
    toIdleButton.text: qsTr("To start page")
    onRetryClicked: isInteractive = false
}
