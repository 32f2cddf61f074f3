import QtQuick 2.15
import "qrc:/components/base" as Base
import "../pages"
import "../views"

// A refund that the back office has ordered: its code, the terminal and the result.
Base.VisitFlow {
    id: root

    property bool isUnderWay: false
    property bool isCommitted: false

    function reset() {
        isUnderWay = false
        isCommitted = false
        refundDrawer.close()
    }

    function askCode() {
        isUnderWay = true
        refundDrawer.loader.setSource("qrc:/quelm/qml/pages/EnterCodePage.qml", { attemptsLeft: 4 })
        refundDrawer.open()
    }

    // After a failed receipt or placing, the chart's way to the start screen leads through the maintenance.
    function finish() {
        machine.submitEvent(machine.ERROR ? "AFTER_ERROR" : "TO_IDLE")
    }

    Base.PageShelf {
        RefundPage {
            id: refundPage
            objectName: "refundPage"
        }

        SuccessfulRefundPage {
            id: successfulRefundPage
            objectName: "successfulRefundPage"
            onNext: root.finish()
        }

        ErrorRefundPage {
            id: errorRefundPage
            objectName: "errorRefundPage"
            onNext: root.finish()
        }
    }

    DrawerWithLoader {
        id: refundDrawer

        // By its button or by a drag: without the drawer nobody could end the wait for the code.
        onClosed: {
            loader.source = ""
            if (machine.INPUT)
                machine.submitEvent("CANCEL_REFUND")
        }
    }

    Connections {
        target: refundDrawer.loader.item

        function onBack() { refundDrawer.close() }

        function onNext(code) {
            core.tempCode = code
            core.paymentReturnConfirmed()
        }
    }

    Base.ChartEvent {
        events: ["entered.INPUT"]
        onOccurred: root.askCode()
    }

    Base.ChartEvent {
        events: ["exited.INPUT"]
        onOccurred: refundDrawer.close()
    }

    Base.ChartEvent {
        events: ["entered.TERMINAL_INT"]
        onOccurred: root.stack.moveTo(refundPage)
    }

    // Both ways of ending lead to the same state, so it is the last step that tells them apart.
    Base.ChartEvent {
        events: ["COMMIT.SUCCESS"]
        onOccurred: root.isCommitted = true
    }

    Base.ChartEvent {
        events: ["entered.REFUND_FIN"]
        onOccurred: root.stack.moveTo(root.isCommitted ? successfulRefundPage : errorRefundPage)
    }

    Connections {
        target: machine

        function onEnteredCommitErrorRefund() { root.stack.moveTo(errorRefundPage) }
        function onEnteredFiscalErrorRefund() { root.stack.moveTo(errorRefundPage) }

        function onValidatedRefundCode(isRight) {
            const page = refundDrawer.loader.item
            if (page && !isRight) {
                page.attemptsLeft -= 1
                page.isError = true
            }
        }
    }
}
