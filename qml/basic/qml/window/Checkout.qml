import QtQuick 2.15
import kelvane.zet 1.0

// What stands between "Pay" in the cart and the payment: the age, the loyalty account, the locator and the prices.
QtObject {
    id: root

    // The cart or the locator page, while one of them is shown
    required property Item page
    required property LoyaltyFlow loyalty
    required property AgeGate ageGate
    property bool waitsForPrices: false
    // From "Pay" until the chart has followed, which is too late for a second finger that is lifted with the first.
    property bool isLeaving: false

    readonly property Connections prices: Connections {
        target: storage
        enabled: root.waitsForPrices
        // Later, when the basket has taken all of the answer.
        function onSynchronizedChanged() { Qt.callLater(root.resume) }
    }

    // A guest who does anything else meanwhile is not finished, and must not be taken to the payment in the middle of it.
    readonly property Connections changeOfMind: Connections {
        target: eventSpy
        function onMouseEventDetected() { root.waitsForPrices = false }
        function onBarcodeScanned() { root.waitsForPrices = false }
    }

    signal locatorNeeded()

    function start() {
        ageGate.pass(storage.basket, () => loyalty.offerAtCheckout(askLocator))
    }

    function askLocator() {
        if (!page)
            return
        const servedAtTable = core.orderInside || settings.showLocatorPageNotInside
        const handedOverInPerson = settings.skipLocatorIfAgeRestrictedGoods && Rules.isAgeRestricted(storage.basket)
        if (settings.showLocatorPage && servedAtTable && !handedOverInPerson)
            locatorNeeded()
        else
            pay()
    }

    function payWithLocator(code) {
        customer.locatorNum = code
        pay()
    }

    // The questions on the way took time, in which a scan or a discount may have changed the basket.
    function pay() {
        if (!page || storage.basket.isEmpty || !machine.MENU_BROWSING)
            return
        waitsForPrices = !storage.synchronized
        if (waitsForPrices)
            return
        if (Rules.needsAgeCheck(storage.basket, customer.isAdult))
            ageGate.pass(storage.basket, pay)
        else
            leaveMenu()
    }

    function leaveMenu() {
        isLeaving = true
        if (machine.getPreorder)
            machine.paymentsComplete()
        else
            machine.toPaymentPhase()
    }

    function resume() {
        if (waitsForPrices)
            pay()
    }

    onPageChanged: waitsForPrices = false
}
