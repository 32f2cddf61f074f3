import QtQuick 2.15
import "qrc:/components"
import "../views"

// How a dish gets into a slot of the open combo: its age check, its size and its options.
Item {
    id: root

    required property Item comboCard
    required property CardSession dishSession
    required property AgeGate ageGate
    readonly property bool showsSizes: sizesDrawer.isOpen

    function dismiss() {
        sizesDrawer.closeAtOnce()
    }

    // `select` puts the dish into its slot, and may return where the slot's picture then is.
    function choose(dish, sourceRect, destRect, item, select) {
        const card = dishSession.card
        const configure = (from, withSizes) => showCard(dish, from, destRect, item, withSizes, false,
            () => card.closeToProductCard(sourceRect), () => card.closeToImage(select() || destRect))

        ageGate.pass(dish, () => {
            if (asksSize(dish))
                sizesDrawer.ask(dish, select, tile => configure(tile, false), null)
            else if (QuickAdd.appliesToChoice(dish))
                select()
            else
                configure(sourceRect, true)
        })
    }

    // `finish` is told whether to keep the changes.
    function change(dish, sourceRect, destRect, finish) {
        const close = keep => dishSession.card.closeToImage(finish(keep) || destRect)
        const configure = (from, withSizes) => showCard(dish, from, destRect, null, withSizes, true,
            () => close(false), () => close(true))

        dish.saveState()
        if (asksSize(dish))
            sizesDrawer.ask(dish, () => finish(true), tile => configure(tile, false), () => finish(false))
        else
            configure(sourceRect, true)
    }

    function asksSize(dish) {
        return settings.productSizesDrawerEnabled && dish.hasSizes
    }

    function showCard(dish, sourceRect, destRect, item, withSizes, isSetupMode, back, next) {
        const card = dishSession.card
        dishSession.begin(item, back, next)
        card.isFromPackageMode = true
        card.isSetupMode = isSetupMode
        card.withSizes = withSizes
        card.openFromProductCard(dish, sourceRect, destRect)
    }

    // A first slot that leaves no choice is filled without asking.
    function takeBasingDish() {
        const combo = comboCard.product
        if (comboCard.isSetupMode || !combo || combo.groups.isEmpty)
            return
        const dishes = combo.groups.getFirst().dishes.toVarArray().filter(dish => dish.isEnabled)
        if (dishes.length !== 1)
            return
        if (!dishes[0].hasModifiers)
            ageGate.pass(dishes[0], () => comboCard.selectBasingDish())
        else if (settings.packageBasingDishAutoOpening)
            comboCard.callBasingDish()
    }

    anchors.fill: parent

    ProductSizesDrawer {
        id: sizesDrawer

        property var handlers: ({})

        function ask(dish, accept, configure, cancel) {
            handlers = { accept, configure, cancel }
            openProduct(dish)
        }

        objectName: "comboSizesDrawer"
        width: root.width
        isFromPackage: true
        onBack: {
            if (handlers.cancel)
                handlers.cancel()
            close()
        }
        onSizeClicked: {
            if (QuickAdd.appliesToChoice(product))
                handlers.accept()
            else
                handlers.configure(mapToItem(root, sourceRect))
            close()
        }
    }

    Connections {
        target: root.comboCard

        function onOpened() { root.takeBasingDish() }

        function onProductClicked(product, sourceRect, destRect, item, callback) {
            root.choose(product, sourceRect, destRect, item, callback)
        }

        function onSetupClicked(product, sourceRect, destRect, item, callback) {
            root.change(product, sourceRect, destRect, callback)
        }
    }
}
