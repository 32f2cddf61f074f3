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
    readonly property bool hasMenu: !machine.getRetail && settings.showMenuPage

    signal shrinkRequested()

    function reset() {
        menuPage.reset()
    }

    function show() {
        if (machine.getRetail)
            core.orderInside = true
        stack.moveTo(stack.has(cartPage) || !hasMenu ? cartPage : menuPage)
    }

    function leaveCart() {
        if (stack.has(menuPage))
            stack.moveTo(menuPage)
        else if (storage.basket.isEmpty)
            machine.submitEvent("TO_IDLE")
        else
            dialogues.askToQuit()
    }

    // A basket that has changed during the age question is looked at again: this cart waits for a new tap.
    function pay() {
        if (storage.synchronized)
            payGate.pay()
    }

    Base.PayGate {
        id: payGate
        ageGate: root.ageGate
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
            hasMenu: root.hasMenu
            enabled: !payGate.isSettled
            onBack: root.leaveCart()
            onNext: payGate.begin(() => root.ageGate.pass(storage.basket, root.pay))
            onRemoveClicked: root.dialogues.askToRemove(product)
            onClearClicked: root.dialogues.askToClear()
            onSetupClicked: root.products.editLine(product)
            onPromoCodeClicked: root.dialogues.askPromoCode()
            onPromoDishClicked: quickAdd ? root.products.addAtOnce(product) : root.products.openDishPage(product, false)
        }
    }
}
