import QtQuick 2.15
import "qrc:/components/base" as Base
import "../pages"
import "../views"

// A refund that the back office has ordered: its code, the terminal and the result.
Base.VisitFlow {
    id: root

    readonly property alias isUnderWay: refund.isUnderWay

    function reset() {
        refundDrawer.close()
    }

    function askCode() {
        refundDrawer.loader.setSource("qrc:/quelm/qml/pages/EnterCodePage.qml", { attemptsLeft: 4 })
        refundDrawer.open()
    }

    function showError(isMoneyReturned) {
        errorRefundPage.isMoneyReturned = isMoneyReturned
        stack.moveTo(errorRefundPage)
    }

    Base.PageShelf {
        RefundPage {
            id: refundPage
            objectName: "refundPage"
        }

        SuccessfulRefundPage {
            id: successfulRefundPage
            objectName: "successfulRefundPage"
            onNext: refund.finish()
        }

        ErrorRefundPage {
            id: errorRefundPage
            objectName: "errorRefundPage"
            onNext: refund.finish()
        }
    }

    DrawerWithLoader {
        id: refundDrawer

        // By its button or by a drag: without the drawer nobody could end the wait for the code.
        onClosed: {
            loader.source = ""
            if (machine.INPUT)
                refund.cancel()
        }
    }

    Connections {
        target: refundDrawer.loader.item

        function onBack() { refundDrawer.close() }

        function onNext(code) { refund.submitCode(code) }
    }

    Base.Refund {
        id: refund
        onCodeNeeded: root.askCode()
        onEnded: {
            if (isCommitted)
                root.stack.moveTo(successfulRefundPage)
            else
                root.showError(false)
        }
    }

    Base.ChartEvent {
        events: ["exited.INPUT"]
        onOccurred: refundDrawer.close()
    }

    Base.ChartEvent {
        events: ["entered.TERMINAL_INT"]
        onOccurred: root.stack.moveTo(refundPage)
    }

    Connections {
        target: machine

        function onEnteredCommitErrorRefund() { root.showError(true) }
        function onEnteredFiscalErrorRefund() { root.showError(true) }

        function onValidatedRefundCode(isRight) {
            const page = refundDrawer.loader.item
            if (page && !isRight) {
                page.attemptsLeft -= 1
                page.isError = true
            }
        }
    }
}
