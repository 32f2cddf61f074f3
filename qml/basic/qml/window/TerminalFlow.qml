import QtQuick 2.15
import "qrc:/components/base" as Base
import ".."
import "../pages"

// The payment at the card terminal, and its troubles.
Base.VisitFlow {
    id: root

    required property QuitQuestion quitQuestion
    readonly property alias paymentPage: paymentPage

    function showFailure() {
        stack.moveTo(unfixedPage)
    }

    // Not when the guest only has to be told a new sum.
    function showCardFailure() {
        if (!machine.TRY_FIX)
            return
        stack.moveTo(fixedPage)
        fixedPage.timer.restart()
    }

    function keepWaiting() {
        fixedPage.timer.restart()
        machine.restartFixMeTimer()
    }

    Base.PageShelf {
        PaymentPage {
            id: paymentPage
            objectName: "paymentPage"
        }

        FixedPaymentPage {
            id: fixedPage
            objectName: "fixedPage"
            onCancelClicked: root.quitQuestion.askUnlessEmpty(machine.paymentRefuse, root.keepWaiting)
            onTimerTriggered: root.quitQuestion.ask(machine.paymentRefuse, root.keepWaiting)
        }

        UnfixedPage {
            id: unfixedPage
            objectName: "unfixedPage"
            onNextClicked: machine.submitEvent("AFTER_ERROR")
        }
    }

    Base.ChartEvent {
        events: ["entered.PROCESSING_PAYMENT"]
        onOccurred: if (storage.basket.remainingSum > 0 && !machine.getPreorder) root.stack.moveTo(paymentPage)
    }

    Base.ChartEvent {
        events: ["entered.TRY_FIX"]
        // Later, when the chart has taken what was already waiting.
        onOccurred: Qt.callLater(root.showCardFailure)
    }

    Base.ChartEvent {
        events: ["exited.TRY_FIX"]
        onOccurred: fixedPage.timer.stop()
    }

    // A declined card needs no repair, and the chart says so before its event of entering has arrived.
    Connections {
        target: machine
        function onTryFix() { fixedPage.isProcess = true }

        function onFixed() {
            console.debug(LogCatBasic.complog,
                          "stack.currentItem `%1` fixedPage `%2`".arg(String(root.stack.currentItem)).arg(String(fixedPage)))
            fixedPage.isProcess = false
        }
    }
}
