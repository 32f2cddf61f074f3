import QtQuick 2.15
import "qrc:/components/base" as Base
import "../popups"

// What stands between "Pay" in the cart and the payment: the age, the loyalty account, the locator and the prices.
Layer {
    id: root

    // The cart is shown, and the guest is not changing it.
    required property bool isPossible
    required property LoyaltyFlow loyalty
    required property AgeGate ageGate
    readonly property bool asksLocator: locatorPage.visible
    readonly property alias lacksGoods: payGate.lacksGoods
    // The guest has answered the locator's question, which is now closing.
    property bool goesOn: false

    function dismiss() {
        payGate.callOff()
        goesOn = false
        locatorPage.closeAtOnce()
    }

    function start() {
        payGate.begin(() => ageGate.pass(storage.basket, () => loyalty.offerAtCheckout(askLocator)))
    }

    function askLocator() {
        if (isPossible && payGate.needsLocator())
            locatorPage.open()
        else
            payGate.pay()
    }

    function payWithLocator(code) {
        customer.locatorNum = code
        goesOn = true
        locatorPage.close()
    }

    Base.PayGate {
        id: payGate
        isPossible: root.isPossible
        ageGate: root.ageGate
        // A guest with an account may still pay a preorder with points.
        skipsPayment: machine.getPreorder && !root.loyalty.hasAccount
    }

    MyLocatorPopup {
        id: locatorPage
        objectName: "locatorPage"
        onOpening: root.goesOn = false
        onBack: close()
        onNext: root.payWithLocator(code)
        onWithoutLocatorClicked: root.payWithLocator("")
        onClosed: if (root.goesOn) payGate.pay()
    }
}
