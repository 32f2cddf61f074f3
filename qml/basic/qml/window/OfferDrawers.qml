import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../views"

// The drawers that come before a dish's card or in the cart: combos with the dish, its sizes, and the promoted dish.
Item {
    id: root

    required property AgeGate ageGate
    property bool promoProductWasOffered: false
    readonly property bool usesDraft: sizesDrawer.isOpen

    // The draft, `storage.activeGood`, wants its card.
    signal cardRequested(rect sourceRect, rect destRect, var item, bool withSizes)

    function close() {
        for (const drawer of [comboDrawer, sizesDrawer, promoDrawer])
            drawer.close()
    }

    function dismiss() {
        for (const drawer of [comboDrawer, sizesDrawer, promoDrawer])
            drawer.closeAtOnce()
    }

    // Returns whether there is a drawer for that dish.
    function offerFor(dish) {
        if (!dish.relatedPackages.toVarArray().some(combo => combo.isEnabled))
            return offerSizes(dish)
        offerCombos(dish, true)
        return true
    }

    function offerCombos(dish, withDishItself) {
        comboDrawer.openProduct(dish, withDishItself)
    }

    function offerSizes(dish) {
        if (!settings.productSizesDrawerEnabled || !dish.hasSizes)
            return false
        sizesDrawer.openProduct(dish)
        return true
    }

    function offerPromoDish() {
        const dish = storage.promoDish
        if (promoProductWasOffered || !dish || !dish.isEnabled || dish.hidden
                || storage.basket.toVarArray().some(line => line.sourceUuid === dish.sourceUuid))
            return
        promoProductWasOffered = true
        promoDrawer.open()
    }

    function requestCard(drawer, sourceRect, destRect, item, withSizes) {
        cardRequested(drawer.mapToItem(root, sourceRect), drawer.mapToItem(root, destRect), item, withSizes)
    }

    function configure(drawer, good, sourceRect, destRect, item) {
        if (storage.createGood(good.sourceUuid))
            requestCard(drawer, sourceRect, destRect, item, true)
    }

    anchors.fill: parent

    TriggerPackageDrawer {
        id: comboDrawer
        objectName: "triggerPackageDrawer"
        width: root.width
        onBack: close()
        onPackageClicked: root.configure(comboDrawer, product, sourceRect, destRect, item)
        onDishClicked: {
            if (root.offerSizes(product)) {
                close()
            } else if (QuickAdd.applies(product)) {
                storage.addGoodToBasket(product.sourceUuid)
                close()
            } else {
                root.configure(comboDrawer, product, sourceRect, destRect, item)
            }
        }
    }

    ProductSizesDrawer {
        id: sizesDrawer
        objectName: "productSizesDrawer"
        width: root.width
        onBack: close()
        onSizeClicked: {
            if (QuickAdd.appliesToChoice(product)) {
                storage.moveToBasket()
                close()
            } else {
                root.requestCard(sizesDrawer, sourceRect, destRect, item, false)
            }
        }
    }

    PromoProductDrawer {
        id: promoDrawer
        objectName: "promoProductDrawer"
        width: root.width
        onBack: close()
        onNext: root.ageGate.pass(storage.promoDish, () => {
            storage.addGoodToBasket(storage.promoDish.sourceUuid)
            promoDrawer.close()
        })
        onConfigureClicked: root.ageGate.pass(product, () => root.configure(promoDrawer, product, sourceRect, destRect, null))
    }
}
