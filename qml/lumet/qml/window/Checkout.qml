import QtQuick 2.15
import kelvane.zet 1.0
import "../popups"

// What stands between "Pay" in the cart and the payment: the age, the loyalty account, the locator and the prices.
Layer {
    id: root

    // The cart is shown, and the guest is not changing it.
    required property bool isPossible
    required property LoyaltyFlow loyalty
    required property AgeGate ageGate
    readonly property bool asksLocator: locatorPage.visible
    property bool waitsForPrices: false
    // The guest has answered the locator's question, which is now closing.
    property bool goesOn: false

    function dismiss() {
        waitsForPrices = false
        goesOn = false
        locatorPage.closeAtOnce()
    }

    function start() {
        if (!ageGate.ageVerification(storage.basket, start))
            loyalty.offerAtCheckout(askLocator)
    }

    function askLocator() {
        const servedAtTable = core.orderInside || settings.showLocatorPageNotInside
        const handedOverInPerson = settings.skipLocatorIfAgeRestrictedGoods && Rules.isAgeRestricted(storage.basket)
        if (isPossible && settings.showLocatorPage && servedAtTable && !handedOverInPerson)
            locatorPage.open()
        else
            pay()
    }

    function payWithLocator(code) {
        customer.locatorNum = code
        goesOn = true
        locatorPage.close()
    }

    // The questions on the way took time, in which a scan or a discount may have changed the basket.
    function pay() {
        if (!isPossible || storage.basket.isEmpty || !machine.MENU_BROWSING)
            return
        waitsForPrices = !storage.synchronized
        if (waitsForPrices || ageGate.ageVerification(storage.basket, pay))
            return
        // A guest with an account may still pay a preorder with points.
        if (machine.getPreorder && !loyalty.hasAccount)
            machine.paymentsComplete()
        else
            machine.toPaymentPhase()
    }

    function resume() {
        if (waitsForPrices)
            pay()
    }

    onIsPossibleChanged: waitsForPrices = false

    MyLocatorPopup {
        id: locatorPage
        objectName: "locatorPage"
        onOpening: root.goesOn = false
        onBack: close()
        onNext: root.payWithLocator(code)
        onWithoutLocatorClicked: root.payWithLocator("")
        onClosed: if (root.goesOn) root.pay()
    }

    Connections {
        target: storage
        enabled: root.waitsForPrices
        // Later, when the basket has taken all of the answer.
        function onSynchronizedChanged() { Qt.callLater(root.resume) }
    }

    // A guest who does anything else meanwhile is not finished, and must not be taken to the payment in the middle of it.
    Connections {
        target: eventSpy
        function onMouseEventDetected() { root.waitsForPrices = false }
        function onBarcodeScanned() { root.waitsForPrices = false }
    }
}
