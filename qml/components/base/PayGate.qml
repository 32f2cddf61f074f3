import QtQuick 2.15
import kelvane.zet 1.0
import ".."

// The one way from the cart to the payment. It waits for the back office's prices, lets no restricted good pass
// unchecked, keeps the guest in the cart when goods have gone from it, and settles the order.
Item {
    id: root

    // The guest is on a page with "Pay", and is not changing the basket.
    property bool isPossible: true
    // Has `pass(goods, proceed)`; null in a theme that checks no age.
    property Item ageGate: null
    // The order is placed without any step of payment.
    property bool skipsPayment: machine.getPreorder

    readonly property alias waitsForPrices: way.waitsForPrices
    // Goods have sold out since the guest tapped "Pay".
    readonly property alias lacksGoods: way.lacksGoods
    // The cart stays on the screen until the payment has something to show, and is to be disabled by this. A cover
    // would not stop a finger that is on one of its buttons already.
    readonly property bool isSettled: way.isLeaving || !machine.MENU_BROWSING

    // Goods have sold out since the guest tapped "Pay", who is now to look at the cart.
    signal goodsMissed()

    // For a tap on "Pay". `questions` are those that the theme asks on the way, and lead to pay().
    function begin(questions = pay) {
        way.lacksGoods = false
        questions()
    }

    function needsLocator() {
        const servedAtTable = core.orderInside || settings.showLocatorPageNotInside
        const handedOverInPerson = settings.skipLocatorIfAgeRestrictedGoods && Rules.isAgeRestricted(storage.basket)
        return settings.showLocatorPage && servedAtTable && !handedOverInPerson
    }

    // Checks everything anew: the questions on the way took time, in which a scan or a discount may have changed
    // the basket.
    function pay() {
        if (!isPossible || isSettled)
            return
        if (way.lacksGoods) {
            callOff()
            goodsMissed()
            return
        }
        if (storage.basket.isEmpty)
            return
        way.waitsForPrices = !storage.synchronized
        if (waitsForPrices)
            return
        if (ageGate && Rules.needsAgeCheck(storage.basket, customer.isAdult))
            ageGate.pass(storage.basket, pay)
        else
            way.leaveMenu()
    }

    function callOff() {
        way.waitsForPrices = false
    }

    onIsPossibleChanged: callOff()

    QtObject {
        id: way

        property bool waitsForPrices: false
        property bool lacksGoods: false
        // At once: the chart follows too late for a second finger that is lifted with the first.
        property bool isLeaving: false

        function resume() {
            if (waitsForPrices)
                root.pay()
        }

        // The chart takes either event in the menu, so the lock always ends with the next entry there.
        function leaveMenu() {
            isLeaving = true
            Payments.seenPrice = storage.basket.sum
            if (root.skipsPayment)
                machine.paymentsComplete()
            else
                machine.toPaymentPhase()
        }
    }

    ChartEvent {
        events: ["entered.MENU_BROWSING"]
        onOccurred: {
            way.isLeaving = false
            root.callOff()
        }
    }

    Connections {
        target: storage
        function onGoodsWithdrawn() { way.lacksGoods = true }
    }

    Connections {
        target: storage
        enabled: root.waitsForPrices
        // Later, when the basket has taken all of the answer.
        function onSynchronizedChanged() { Qt.callLater(way.resume) }
    }

    // A guest who does anything else meanwhile is not finished, and must not be taken to the payment in the middle of it.
    Connections {
        target: eventSpy
        function onMouseEventDetected() { root.callOff() }
        function onBarcodeScanned() { root.callOff() }
    }
}
