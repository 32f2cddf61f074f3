import QtQuick 2.15

// Follows a refund that the back office has ordered, from the question for its code to its end.
Item {
    id: root

    property bool isUnderWay: false
    // A cancelled refund ends in the same state of the chart, so it is the last step that tells the two apart.
    property bool isCommitted: false

    signal codeNeeded()
    signal ended()

    function submitCode(code) {
        core.tempCode = code
        core.paymentReturnConfirmed()
    }

    function cancel() {
        machine.submitEvent("CANCEL_REFUND")
    }

    // After an error the only way on is through the kiosk's checks.
    function finish() {
        machine.submitEvent(machine.ERROR ? "AFTER_ERROR" : "TO_IDLE")
    }

    // For a result that is not to wait for a tap
    function finishLater() {
        refundFinishTimer.restart()
    }

    Timer {
        id: refundFinishTimer
        interval: 10000
        onTriggered: machine.submitEvent("TO_IDLE")
    }

    ChartEvent {
        events: ["entered.INPUT"]
        onOccurred: {
            root.isUnderWay = true
            root.isCommitted = false
            root.codeNeeded()
        }
    }

    ChartEvent {
        events: ["COMMIT.SUCCESS"]
        onOccurred: root.isCommitted = true
    }

    // Not "COMMIT.SUCCESS" and "CANCEL_REFUND" themselves, which come also when the chart no longer takes them.
    ChartEvent {
        events: ["entered.REFUND_FIN"]
        onOccurred: root.ended()
    }

    ChartEvent {
        events: ["entered.IDLE", "entered.MAINTENANCE", "entered.DISABLED"]
        onOccurred: {
            root.isUnderWay = false
            refundFinishTimer.stop()
        }
    }
}
