import QtQuick 2.15
import "qrc:/components/base" as Base

// What stands between "Pay" in the cart and the payment: the age, the loyalty account, the locator and the prices.
Base.PayGate {
    // The cart or the locator page, while one of them is shown
    required property Item page
    required property LoyaltyFlow loyalty

    signal locatorNeeded()

    function start() {
        begin(() => ageGate.pass(storage.basket, () => loyalty.offerAtCheckout(askLocator)))
    }

    function askLocator() {
        if (isPossible && needsLocator())
            locatorNeeded()
        else
            pay()
    }

    function payWithLocator(code) {
        customer.locatorNum = code
        pay()
    }

    isPossible: page !== null
    onPageChanged: callOff()
}
