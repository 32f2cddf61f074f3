import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "window"

// The default theme. Each flow holds the pages and overlays of one stretch of a visit and follows the chart through
// it. They are drawn in the order in which they stand here.
Item {
    id: window

    // No good may be scanned into what the guest is busy with. A loyalty card may.
    readonly property bool scannerEnabled: loyalty.asksForCard
        || !products.isBusy && !ageGate.visible && !loyalty.showsResult && !shopping.asksLocator

    // What the guest had open while choosing
    function closeOverlays() {
        for (const part of [products, loyalty, notices, ageGate, quitQuestion, sessionWarning])
            part.dismiss()
    }

    function forgetGuest(page) {
        closeOverlays()
        stack.restartWith(page)
        for (const flow of [welcome, shopping, products, payment, outcome, loyalty])
            flow.reset()
        eventSpy.setActive(scannerEnabled)
    }

    objectName: "mainWindow"

    onScannerEnabledChanged: eventSpy.setActive(scannerEnabled)

    LoggedStack {
        id: stack
        anchors.fill: parent
    }

    WelcomeFlow {
        id: welcome
        stack: stack
    }

    ShoppingFlow {
        id: shopping
        stack: stack
        startedByScan: welcome.barcodeScannedNotInMenu
        products: products
        loyalty: loyalty
        notices: notices
        ageGate: ageGate
        quitQuestion: quitQuestion
    }

    ProductFlow {
        id: products
        shopping: shopping
        ageGate: ageGate
    }

    PaymentFlow {
        id: payment
        stack: stack
        loyalty: loyalty
        quitQuestion: quitQuestion
    }

    TerminalFlow {
        id: terminal
        stack: stack
        quitQuestion: quitQuestion
    }

    OutcomeFlow {
        id: outcome
        stack: stack
    }

    RefundFlow {
        id: refund
        stack: stack
        paymentPage: terminal.paymentPage
        waitingPage: outcome.serviceWaitingPage
    }

    LoyaltyFlow {
        id: loyalty
        stack: stack
    }

    Notices { id: notices }

    AgeGate { id: ageGate }

    QuitQuestion {
        id: quitQuestion
        stack: stack
    }

    SessionWarning { id: sessionWarning }

    Base.ChartEvent {
        events: ["entered.IDLE"]
        onOccurred: window.forgetGuest(welcome.idleScreen)
    }

    Base.ChartEvent {
        events: ["entered.MAINTENANCE", "entered.DISABLED"]
        onOccurred: window.forgetGuest(welcome.maintenancePage)
    }

    Base.ChartEvent {
        events: ["exited.MENU_BROWSING", "entered.PLACING_ORDER"]
        onOccurred: window.closeOverlays()
    }

    Base.ChartEvent {
        events: ["entered.TERMINAL_ERROR"]
        onOccurred: refund.isUnderWay ? refund.showFailure() : terminal.showFailure()
    }

    // A theme that replaces another has not seen how the chart came to where it is.
    Component.onCompleted: {
        if (machine.running)
            forgetGuest(machine.IDLE ? welcome.idleScreen : welcome.maintenancePage)
    }
}
