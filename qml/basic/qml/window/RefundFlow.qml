import QtQuick 2.15
import "qrc:/components/base" as Base
import "../pages"

// A refund that the back office has ordered: its code, the terminal and the result.
Base.VisitFlow {
    id: root

    required property Item paymentPage
    required property Item waitingPage

    function reset() {
        refundFinishTimer.stop()
    }

    function isUnderWay() {
        return stack.has(refundPage)
    }

    function showResult(page) {
        stack.moveTo(page)
        refundFinishTimer.restart()
    }

    function showFailure() {
        showResult(incompleteRefundPage)
    }

    function showError(text) {
        errorPage.errorText = text
        stack.moveTo(errorPage)
    }

    function finish() {
        machine.submitEvent(machine.ERROR ? "AFTER_ERROR" : "TO_IDLE")
    }

    Base.PageShelf {
        RefundPage {
            id: refundPage
            objectName: "refundPage"
            onVisibleChanged: if (!visible) reset()
            onBack: machine.submitEvent("CANCEL_REFUND")
            onNext: {
                core.tempCode = code
                core.paymentReturnConfirmed()
            }
        }

        CompleteRefundPage {
            id: completeRefundPage
            objectName: "completeRefundPage"
            onNext: root.finish()
        }

        IncompleteRefundPage {
            id: incompleteRefundPage
            objectName: "incompleteRefundPage"
            onNext: root.finish()
        }

        ErrorPage {
            id: errorPage
            objectName: "errorPage"
        }
    }

    Timer {
        id: refundFinishTimer
        interval: 10000
        onTriggered: machine.submitEvent("TO_IDLE")
    }

    Base.ChartEvent {
        events: ["entered.INPUT"]
        onOccurred: root.stack.moveTo(refundPage)
    }

    Base.ChartEvent {
        events: ["entered.TERMINAL_INT"]
        onOccurred: root.stack.moveTo(root.paymentPage)
    }

    Base.ChartEvent {
        events: ["entered.COMMIT"]
        onOccurred: if (machine.COMMIT) root.stack.moveTo(root.waitingPage)
    }

    // Both ways of ending lead to the same state, so it is the last step that tells them apart.
    Base.ChartEvent {
        property bool committed: false

        events: ["CANCEL_REFUND", "COMMIT.SUCCESS", "entered.REFUND_FIN"]
        onOccurred: {
            if (event.name === "entered.REFUND_FIN")
                root.showResult(committed ? completeRefundPage : incompleteRefundPage)
            else
                committed = event.name === "COMMIT.SUCCESS"
        }
    }

    Connections {
        target: machine

        function onValidatedRefundCode(isSuccess) { refundPage.isError = !isSuccess }

        function onEnteredCommitErrorRefund() {
            root.showError(qsTranslate("Window", "Couldn't send refund confirmation"))
        }

        function onEnteredFiscalErrorRefund() {
            root.showError(qsTranslate("Window", "The money was returned, but the refund receipt could not be printed"))
        }
    }
}
