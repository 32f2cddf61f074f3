import QtQuick 2.15
import "qrc:/components"
import "../views"

// The combo view, and the dishes that are chosen and configured from it.
PackageView {
    id: root

    required property Item productView
    required property AgeGate ageGate

    // Each handler runs once.
    function run(handlerName, reason) {
        const handler = root[handlerName]
        root[handlerName] = null
        if (handler)
            handler(reason)
    }

    function takeBasingDish() {
        if (!basingDish || ageGate.ageVerification(basingDish, takeBasingDish))
            return
        if (QuickAdd.applies(basingDish) || !basingDish.hasModifiers)
            selectBasingDish()
        else if (settings.packageBasingDishAutoOpening)
            callBasingDish()
    }

    function choose(card, dish, select) {
        if (ageGate.ageVerification(dish, () => choose(card, dish, select)))
            return
        if (QuickAdd.applies(dish))
            select()
        else
            configure(card, dish, confirmed => confirmed ? select() : dish.restoreState())
    }

    function configure(card, dish, done) {
        productView.open(card, dish, card ? card.image : null, true)
        // The combo is gone when the back office has taken its line away meanwhile.
        productView.closeHandler = reason => { if (root.product) done(reason === ProductView.Addition) }
    }

    objectName: "packageView"
    anchors.fill: parent
    // Covering it is not enough: a finger that is already on it could close it under its dish, or open another.
    enabled: !productView.isBusy && !ageGate.isOpen

    onCloseStarted: run("closeStartedHandler", reason)
    onClosed: run("closeHandler", reason)
    onBaseOpened: takeBasingDish()
    onProductClicked: choose(item, product, callback)
    onSetupClicked: configure(item, product, callback)
}
