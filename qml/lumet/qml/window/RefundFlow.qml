import QtQuick 2.15
import "../popups"

// A refund that the back office has ordered: its code and its result.
Layer {
    id: root

    required property PopupStage stage
    property bool isUnderWay: false
    property bool isCommitted: false

    function reset() {
        isUnderWay = false
        refundFinishTimer.stop()
    }

    function askCode() {
        isUnderWay = true
        isCommitted = false
        stage.show(refundPage)
    }

    function showResult() {
        stage.show(isCommitted ? completeRefundPage : incompleteRefundPage)
        refundFinishTimer.restart()
    }

    // After an error the only way on is through the kiosk's checks.
    function finish() {
        machine.submitEvent(machine.ERROR ? "AFTER_ERROR" : "TO_IDLE")
    }

    RefundPopup {
        id: refundPage
        objectName: "refundPage"
        onClosed: reset()
        onBack: machine.submitEvent("CANCEL_REFUND")
        onNext: {
            core.tempCode = code
            core.paymentReturnConfirmed()
        }
    }

    CompleteRefundPopup {
        id: completeRefundPage
        objectName: "completeRefundPage"
        onNext: root.finish()
    }

    IncompleteRefundPopup {
        id: incompleteRefundPage
        objectName: "incompleteRefundPage"
        onNext: root.finish()
    }

    Timer {
        id: refundFinishTimer
        interval: 10000
        onTriggered: machine.submitEvent("TO_IDLE")
    }

    Connections {
        target: machine
        function onValidatedRefundCode(isSuccess) { refundPage.isError = !isSuccess }
    }
}
