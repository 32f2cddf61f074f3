import QtQuick 2.15
import "qrc:/components/base" as Base
import "../pages"

// A refund that the back office has ordered: its code, the terminal and the result.
Base.VisitFlow {
    id: root

    required property Item paymentPage
    required property Item waitingPage
    readonly property alias isUnderWay: refund.isUnderWay

    function showResult(page) {
        stack.moveTo(page)
        refund.finishLater()
    }

    function showFailure() {
        showResult(incompleteRefundPage)
    }

    function showError(text) {
        errorPage.errorText = text
        stack.moveTo(errorPage)
    }

    Base.PageShelf {
        RefundPage {
            id: refundPage
            objectName: "refundPage"
            onVisibleChanged: if (!visible) reset()
            onBack: refund.cancel()
            onNext: refund.submitCode(code)
        }

        CompleteRefundPage {
            id: completeRefundPage
            objectName: "completeRefundPage"
            onNext: refund.finish()
        }

        IncompleteRefundPage {
            id: incompleteRefundPage
            objectName: "incompleteRefundPage"
            onNext: refund.finish()
        }

        ErrorPage {
            id: errorPage
            objectName: "errorPage"
        }
    }

    Base.Refund {
        id: refund
        onCodeNeeded: root.stack.moveTo(refundPage)
        onEnded: root.showResult(isCommitted ? completeRefundPage : incompleteRefundPage)
    }

    Base.ChartEvent {
        events: ["entered.TERMINAL_INT"]
        onOccurred: root.stack.moveTo(root.paymentPage)
    }

    Base.ChartEvent {
        events: ["entered.COMMIT"]
        onOccurred: if (machine.COMMIT) root.stack.moveTo(root.waitingPage)
    }

    Connections {
        target: machine

        function onValidatedRefundCode(isSuccess) { refundPage.isError = !isSuccess }

        function onEnteredCommitErrorRefund() {
            root.showError(qsTranslate("Window", "Couldn't send refund confirmation"))
        }

        function onEnteredFiscalErrorRefund() {
            root.showError(qsTranslate("Window", "The money was returned, but the refund receipt could not be printed. Please ask a member of staff"))
        }
    }
}
