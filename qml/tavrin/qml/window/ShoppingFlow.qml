import QtQuick 2.15
import "qrc:/components/base" as Base
import "../pages"

// From the menu through the cart to the guest's "Pay".
Base.VisitFlow {
    id: root

    required property ProductFlow products
    required property Dialogues dialogues
    required property AgeGate ageGate
    readonly property bool showsMenu: stack.currentItem === menuPage
    // The cart stays on the screen until the payment has a page to show, but the order is settled by then.
    property bool isSettled: false

    signal shrinkRequested()

    function reset() {
        isSettled = false
        menuPage.reset()
    }

    function show() {
        isSettled = false
        if (machine.getRetail)
            core.orderInside = true
        stack.moveTo(stack.has(cartPage) || machine.getRetail || !settings.showMenuPage ? cartPage : menuPage)
    }

    function leaveCart() {
        if (stack.has(menuPage))
            stack.moveTo(menuPage)
        else
            machine.submitEvent("TO_IDLE")
    }

    function pay() {
        // Asked again, since the basket may have changed during the age question.
        if (isSettled || !machine.MENU_BROWSING || storage.basket.isEmpty || !storage.synchronized)
            return
        isSettled = true
        if (machine.getPreorder) {
            machine.paymentsComplete()
            return
        }
        // The first leads to the loyalty step, which this theme does not have.
        machine.toPaymentPhase()
        machine.toPaymentPhase()
    }

    Base.PageShelf {
        MenuPage {
            id: menuPage
            objectName: "menuPage"
            onBack: root.dialogues.askToQuit()
            onNext: root.stack.moveTo(cartPage)
            onDisabledMode: root.shrinkRequested()
            onDishClicked: root.products.openDishPage(product, root.showsMenu)
            onPackageClicked: root.products.openMenuGood(product)
            onProductRemoveClicked: root.dialogues.askToRemove(product)
            onPromoCodeClicked: root.dialogues.askPromoCode()
            onChangeOrderType: root.dialogues.askOrderType()
            onLanguageChange: root.dialogues.askLanguage()
        }

        CartPage {
            id: cartPage
            objectName: "cartPage"
            // Not merely covered, which would not stop a finger that is on one of its buttons already.
            enabled: !root.isSettled
            onBack: root.leaveCart()
            onNext: root.ageGate.pass(storage.basket, root.pay)
            onRemoveClicked: root.dialogues.askToRemove(product)
            onClearClicked: root.dialogues.askToClear()
            onSetupClicked: root.products.editLine(product)
            onPromoCodeClicked: root.dialogues.askPromoCode()
            onPromoDishClicked: quickAdd ? root.products.addAtOnce(product) : root.products.openDishPage(product, false)
        }
    }
}
