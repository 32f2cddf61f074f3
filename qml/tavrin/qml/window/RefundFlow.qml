import QtQuick 2.15
import "qrc:/components/base" as Base
import "../pages"
import "../popups"

// A refund that the back office has ordered: its code and its result.
Base.VisitFlow {
    id: root

    property bool isUnderWay: false
    property bool isCommitted: false

    function reset() {
        isUnderWay = false
        isCommitted = false
        completeRefundPopup.closeAtOnce()
        refundPage.reset()
    }

    function askCode() {
        isUnderWay = true
        stack.moveTo(refundPage)
    }

    function refuseCode() {
        refundPage.isError = true
    }

    function showWaiting() {
        stack.moveTo(serviceWaitingPage)
    }

    // A refund that was cancelled has no result to show.
    function finish() {
        if (isCommitted)
            completeRefundPopup.open()
        else
            machine.submitEvent("TO_IDLE")
    }

    Base.PageShelf {
        RefundPage {
            id: refundPage
            objectName: "refundPage"
            onBack: machine.submitEvent("CANCEL_REFUND")
            onNext: {
                core.tempCode = code
                core.paymentReturnConfirmed()
            }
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
        onNext: if (root.isUnderWay) machine.submitEvent("TO_IDLE")
    }
}
