import QtQuick 2.15
import "qrc:/components"
import "../popups"
import "../views"

// Proposes the combos that a dish is part of: before it is opened, or in the place of its line in the cart.
TriggerPackagePopup {
    id: root

    required property Item packageView
    // Of two fingers, the one that is lifted first answers.
    readonly property bool awaitsAnswer: isOpen && !packageView.isBusy

    // The guest wants the dish alone.
    signal dishChosen(Item card, QtObject dish)

    function offer(card, dish, asUpgrade) {
        productItem = card
        product = dish
        isBasketUpgrade = asUpgrade
        open()
    }

    function take(card, combo) {
        const lineUuid = isBasketUpgrade && product ? product.uuid : ""
        if (!(lineUuid ? storage.createPackageFromBasketDish(lineUuid, combo.uuid) : storage.createGood(combo.sourceUuid)))
            return
        const add = () => {
            close()
            addInPlaceOf(lineUuid ? storage.basket.get(lineUuid) : null)
        }
        if (!lineUuid && QuickAdd.applies(storage.activeGood)) {
            packageView.quickAddAnimation(card, storage.activeGood, card.image)
            add()
            return
        }
        packageView.isBasketUpgrade = isBasketUpgrade
        packageView.open(card, storage.activeGood, card.image, false)
        packageView.closeStartedHandler = reason => { if (reason === PackageView.Addition) add() }
    }

    // The combo holds one piece of the line, and the others stay. The back office may have taken the line away.
    function addInPlaceOf(line) {
        if (line && line.amount <= 1)
            return storage.replaceBasketGoodWithActiveGood(line.uuid)
        if (line)
            line.decreaseAmount()
        storage.moveToBasket()
    }

    objectName: "triggerPackagePopup"

    onItemClicked: if (awaitsAnswer) take(item, product)
    onSkip: {
        if (!awaitsAnswer)
            return
        close()
        if (!isBasketUpgrade && productItem && product)
            dishChosen(productItem, product)
    }
}
