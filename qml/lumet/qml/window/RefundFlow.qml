import QtQuick 2.15
import "qrc:/components/base" as Base
import "../popups"

// A refund that the back office has ordered: its code and its result.
Layer {
    id: root

    required property PopupStage stage
    readonly property alias isUnderWay: refund.isUnderWay

    function showResult() {
        stage.show(refund.isCommitted ? completeRefundPage : incompleteRefundPage)
        refund.finishLater()
    }

    RefundPopup {
        id: refundPage
        objectName: "refundPage"
        onClosed: reset()
        onBack: refund.cancel()
        onNext: refund.submitCode(code)
    }

    CompleteRefundPopup {
        id: completeRefundPage
        objectName: "completeRefundPage"
        onNext: refund.finish()
    }

    IncompleteRefundPopup {
        id: incompleteRefundPage
        objectName: "incompleteRefundPage"
        onNext: refund.finish()
    }

    Base.Refund {
        id: refund
        onCodeNeeded: root.stage.show(refundPage)
        onEnded: root.showResult()
    }

    Connections {
        target: machine
        function onValidatedRefundCode(isSuccess) { refundPage.isError = !isSuccess }
    }
}
