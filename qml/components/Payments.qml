pragma Singleton
import QtQml 2.15
import "."

// The steps of a payment, which are the same behind the pages of every theme.
QtObject {
    // What the order cost when the guest left the cart
    property real seenPrice: 0

    function isChoosing() {
        return machine.isActive("PAYMENT_SELECTION") || machine.isActive("PAYMENT_SELECTION.PREF")
    }

    // Whether the restaurant wants the guest asked; otherwise it is the card. The page also tells a price that is new.
    function offersChoice() {
        return settings.paymentSelectForOneType || storage.basket.sum !== seenPrice
                || customer.paymentsTypes.some(type => type === "sbp" || type === "preorder")
    }

    // The guest pays at the till, unless gifts or points have left nothing to pay.
    function isPreorder() {
        const isChosen = [customer.paymentType, customer.plannedPaymentType].includes("preorder")
        return (machine.getPreorder || isChosen) && storage.basket.remainingSum > 0
    }

    // In prefiscal mode the receipt comes first, and the type is only noted for afterwards.
    function choose(type) {
        if (storage.basket.isEmpty) // sold out while the guest was choosing
            passWithoutPayment()
        else if (machine.getPrefiscal)
            customer.planPaymentType(type)
        else
            customer.selectPaymentType(type)
    }

    // For a basket of which nothing is left to pay. The restaurant may even have run out of all that was in it.
    function passWithoutPayment() {
        if (storage.basket.isEmpty) {
            machine.submitEvent("TO_MENU_BROWSING")
            return
        }
        machine.setBasketIsFreeDueToLoyalty()
        if (machine.getPrefiscal)
            customer.planPaymentType("card")
        else
            machine.toProcessing()
    }

    // Goes on to the choice of payment if the guest has none to spend.
    function offerPoints(hasAccount) {
        if (hasAccount && customer.paymentsTypes.includes("points") && customer.balance !== 0
                && customer.pointsEnabled && storage.basket.sum > 0)
            customer.selectPaymentType("points")
        else
            machine.toPaymentPhase()
    }

    // The code goes to the account's phone, and the back office checks it against whatever names the account.
    function nameAccountByPhone() {
        if (customer.customerPhone === "")
            return
        customer.selectedType = Style.phoneNumber // first, since it empties the identifier
        customer.identifier = customer.customerPhone
    }

    // `confirmByCode(pay)` asks a guest who has not yet proved that the account is theirs.
    function payPoints(points, confirmByCode) {
        const pay = () => {
            customer.paymentAmount = points
            machine.toExtPaymentProc()
        }
        if (!machine.getConnected) {
            machine.submitEvent("TO_EXT_E")
        } else if (points === 0) {
            machine.toExternalCancel()
        } else if (customer.isVerified) {
            pay()
        } else {
            nameAccountByPhone()
            confirmByCode(pay)
        }
    }

    function retryAuthorisation() {
        machine.submitEvent("RETRY_AUTH")
        machine.submitEvent("TO_PROC")
    }

    // The state that offers points has no way of its own to the idle screen.
    function giveUpOrderAtPoints() {
        machine.submitEvent("TO_EXT_CANCEL")
        machine.submitEvent("TO_PAYMENT")
        machine.submitEvent("TO_HOMEPAGE")
    }

    function giveUpOrderAtQrCode() {
        machine.submitEvent("TO_HOMEPAGE")
        machine.toExternalCancel()
    }
}
