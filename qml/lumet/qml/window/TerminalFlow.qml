import QtQuick 2.15
import "qrc:/components/base" as Base
import "../pages"
import "../popups"

// The card terminal, and its troubles.
Layer {
    id: root

    required property Base.PageStack stack
    required property PopupStage stage
    required property QuitQuestion quitQuestion

    function showTerminal(isNeeded) {
        stage.show(isNeeded ? paymentPage : null)
    }

    function offerRetry() {
        stage.show(fixedPage)
        fixedPage.timer.restart()
    }

    function withdrawRetry() {
        fixedPage.timer.stop()
        quitQuestion.dismiss()
    }

    function keepWaiting() {
        fixedPage.timer.restart()
        machine.restartFixMeTimer()
    }

    function showFailure() {
        stage.show(null)
        stack.moveTo(unfixedPage)
    }

    Base.PageShelf {
        UnfixedPage {
            id: unfixedPage
            objectName: "unfixedPage"
            onNextClicked: machine.submitEvent("AFTER_ERROR")
        }
    }

    MyPaymentPopup {
        id: paymentPage
        objectName: "paymentPage"
    }

    FixedPaymentPopup {
        id: fixedPage
        objectName: "fixedPage"
        onCancelClicked: root.quitQuestion.giveUp(machine.paymentRefuse, root.keepWaiting)
        onTimerTriggered: root.quitQuestion.ask(machine.paymentRefuse, root.keepWaiting)
    }

    // A declined card needs no repair, and counts as fixed at once.
    Connections {
        target: machine

        function onTryFix() { fixedPage.isProcess = true }

        function onFixed() {
            console.debug("stack.currentItem `%1` fixedPage `%2`".arg(String(root.stack.currentItem)).arg(String(fixedPage)))
            fixedPage.isProcess = false
        }
    }
}
