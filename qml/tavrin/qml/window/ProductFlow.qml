import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components/base" as Base
import "../pages"
import "../popups"

// How a good gets into the basket. Its pages work on the draft, `storage.activeGood`.
Base.VisitFlow {
    id: root

    required property AgeGate ageGate
    readonly property bool showsPage: stack.currentItem === productPage || stack.currentItem === packagePage
            || ageGate.isAsking
    // The draft is in use, and a scan would replace it.
    readonly property bool isBusy: showsPage || triggerPackagePopup.isOpen || relatedGoodsPopup.callback !== null
    // A dish was scanned before the visit had come to the menu.
    property bool scannedDishWaits: false

    function dismiss() {
        relatedGoodsPopup.reset()
        for (const popup of [relatedGoodsPopup, triggerPackagePopup, productInfoPopup])
            popup.closeAtOnce()
        productPage.undoesOnBack = false
        packagePage.reset()
    }

    function reset() {
        scannedDishWaits = false
    }

    function openDishPage(dish, offersCombos) {
        if (offersCombos && dish.relatedPackages.toVarArray().some(combo => combo.isEnabled))
            ageGate.pass(dish, () => triggerPackagePopup.openProduct(dish, true))
        else
            openMenuGood(dish)
    }

    function openMenuGood(good) {
        const uuid = good.sourceUuid
        ageGate.pass(good, () => {
            if (storage.createGood(uuid))
                openDraft()
        })
    }

    function addAtOnce(dish) {
        const uuid = dish.sourceUuid
        ageGate.pass(dish, () => storage.addGoodToBasket(uuid))
    }

    function openScannedDish() {
        scannedDishWaits = !machine.MENU_BROWSING
        if (!scannedDishWaits)
            ageGate.pass(storage.activeGood, openDraft)
    }

    function openDraft() {
        open(storage.activeGood, {}, () => {
            triggerPackagePopup.close()
            storage.moveToBasket()
        })
    }

    function editLine(line) {
        storage.editGood(line.uuid)
        open(line, { setupMode: true }, () => {})
    }

    // It is taken at once, so that its page has a sum to show.
    function takeRelatedGood(good) {
        ageGate.pass(good, () => {
            open(good, { setupMode: true }, () => {})
            good.increaseAmount()
        })
    }

    function takeComboDish(dish, select) {
        ageGate.pass(dish, () => dish.isSufficient ? select() : open(dish, { packageMode: true }, select))
    }

    // With either mode the good outlives its page, so "Cancel" has to undo what was changed there.
    function open(good, { setupMode = false, packageMode = false }, callback) {
        if (setupMode || packageMode)
            good.saveState()
        if (good instanceof CppPackage) {
            packagePage.setupMode = setupMode
            packagePage.openPackage(good, callback)
            stack.moveTo(packagePage)
            return
        }
        productPage.setupMode = setupMode
        productPage.packageMode = packageMode
        productPage.undoesOnBack = setupMode || packageMode
        productPage.openProduct(good, good.hasSizes, callback)
        stack.moveTo(productPage)
    }

    function finishDish(add) {
        productPage.undoesOnBack = false
        if (productPage.setupMode || productPage.packageMode || relatedGoodsPopup.offers().length === 0)
            return add()
        triggerPackagePopup.closeAtOnce()
        relatedGoodsPopup.openRelatedForProduct(add)
    }

    function leave(page, undoes) {
        if (undoes && page.product)
            page.product.restoreState()
        stack.leave(page)
    }

    // The back office may take a line out of the basket while the guest is changing it.
    function leavePagesOfLostGood() {
        const pages = [productPage, packagePage].filter(page => stack.has(page) && !page.product)
        if (pages.length === 0)
            return
        productInfoPopup.closeAtOnce()
        ageGate.answer(false)
        pages.forEach(page => stack.leave(page))
    }

    Base.PageShelf {
        ProductPage {
            id: productPage

            property bool undoesOnBack: false

            objectName: "productPage"
            onVisibleChanged: if (!visible && product && root.stack.currentItem !== productPage) reset()
            onProductChanged: if (!product) Qt.callLater(root.leavePagesOfLostGood)
            onBack: root.leave(productPage, undoesOnBack)
            onNext: root.finishDish(callback)
            onInfoClicked: productInfoPopup.openProduct(product)
        }

        PackagePage {
            id: packagePage
            objectName: "packagePage"
            onProductChanged: if (!product) Qt.callLater(root.leavePagesOfLostGood)
            onBack: root.leave(packagePage, setupMode)
            onNext: {
                callback()
                root.leave(packagePage, false)
            }
            onInfoClicked: productInfoPopup.openProduct(product)
            onProductClicked: root.takeComboDish(dish, callback)
            onQuickAddClicked: root.takeComboDish(dish, callback)
            onSetupClicked: root.open(dish, { packageMode: true }, () => {})
        }
    }

    // These two stay open behind the pages that they lead to.
    Item {
        anchors.fill: parent
        visible: !root.showsPage

        TriggerPackagePopup {
            id: triggerPackagePopup
            objectName: "triggerPackagePopup"
            blurItemId: root.stack
            onDishClicked: root.openMenuGood(product)
            onPackageClicked: root.openMenuGood(product)
        }

        RelatedGoodsPopup {
            id: relatedGoodsPopup
            objectName: "relatedGoodsPopup"
            blurItemId: root.stack
            onRelatedGoodClicked: root.takeRelatedGood(product)
            onSimpleGoodClicked: root.ageGate.pass(product, () => product.increaseAmount())
            onClosed: {
                if (closeCallback)
                    closeCallback()
                reset()
            }
        }
    }

    ProductInfoPopup {
        id: productInfoPopup
        objectName: "productInfoPopup"
        blurItemId: root.stack
    }
}
