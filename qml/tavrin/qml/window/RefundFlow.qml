import QtQuick 2.15
import "qrc:/components/base" as Base
import "../pages"
import "../popups"

// A refund that the back office has ordered: its code and its result.
Base.VisitFlow {
    id: root

    readonly property alias isUnderWay: refund.isUnderWay

    function reset() {
        completeRefundPopup.closeAtOnce()
        refundPage.reset()
    }

    function refuseCode() {
        refundPage.isError = true
    }

    function showWaiting() {
        stack.moveTo(serviceWaitingPage)
    }

    Base.Refund {
        id: refund
        onCodeNeeded: root.stack.moveTo(refundPage)
        // A refund that was cancelled has no result to show.
        onEnded: isCommitted ? completeRefundPopup.open() : finish()
    }

    Base.PageShelf {
        RefundPage {
            id: refundPage
            objectName: "refundPage"
            onBack: refund.cancel()
            onNext: refund.submitCode(code)
        }

        ServiceWaitingPage {
            id: serviceWaitingPage
            objectName: "serviceWaitingPage"
        }
    }

    CompleteRefundPopup {
        id: completeRefundPopup
        objectName: "completeRefundPopup"
        blurItemId: root.stack
        onNext: if (machine.REFUND_FIN) refund.finish()
    }
}
