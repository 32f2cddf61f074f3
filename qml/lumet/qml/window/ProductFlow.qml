import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../popups"
import "../views"

// How a good gets from its card into the basket. The views work on the draft, `storage.activeGood`.
Layer {
    id: root

    required property Item cartButton
    required property AgeGate ageGate
    // The draft is in use, and a scan would replace it.
    readonly property bool isBusy: productView.isBusy || packageView.isBusy
    readonly property bool isOffering: isBusy || triggerPackagePopup.visible || relatedProductsPopup.visible
    // The guest is taken up with one good. Covering the others does not stop a second finger that is already on one.
    readonly property bool isEngaged: isBusy || !!productView.closeHandler || triggerPackagePopup.isOpen || ageGate.isOpen
    // A dish was scanned, perhaps before the visit had come to the menu.
    property bool scannedDishWaits: false
    // The dish whose combos the guest has just turned down
    property string declinedUuid

    signal scannedDishDone()

    function dismiss() {
        packageView.closeStartedHandler = null
        for (const view of [productView, packageView]) {
            view.closeHandler = null
            view.closeAtOnce()
        }
        triggerPackagePopup.closeAtOnce()
        relatedProductsPopup.closeAtOnce()
    }

    function reset() {
        scannedDishWaits = false
        declinedUuid = ""
    }

    // `repeat` follows if the guest has first to be asked for the age. A combo asks for each dish as it is chosen.
    function mayOpen(product, repeat) {
        return !isEngaged && !(product instanceof Dish && ageGate.ageVerification(product, repeat))
    }

    function openDish(item, product) {
        if (mayOpen(product, () => openDish(item, product)) && prepareToOpenProduct(item, product))
            take(item, product, item.image, () => suggestWith(product, true))
    }

    function openBanner(item, product) {
        if (mayOpen(product, () => openBanner(item, product)))
            take(item, product, null, () => suggestWith(product, false))
    }

    function openCombo(item, product) {
        if (!isEngaged)
            take(item, product, item.image, () => {})
    }

    function openPromoDish(item, product) {
        if (!mayOpen(product, () => openPromoDish(item, product)) || !storage.createGood(product.sourceUuid))
            return
        if (QuickAdd.applies(storage.activeGood))
            storage.moveToBasket()
        else
            configure(item, storage.activeGood, item.image, true, added => { if (added) storage.moveToBasket() })
    }

    function openRelated(item, product) {
        const uuid = product.sourceUuid
        if (!mayOpen(product, () => openRelated(item, product)) || !storage.createGood(uuid))
            return
        const draft = storage.activeGood
        const finish = add => added => {
            if (added) {
                add()
                relatedProductsPopup.close()
            }
        }
        if (!QuickAdd.applies(draft)) {
            configure(item, draft, item.image, false, finish(() => storage.moveToBasket()))
            return
        }
        // By its id, since a scan may make another dish the draft while this one flies.
        productView.quickAddAnimation(item, draft, item.image)
        productView.closeHandler = reason => finish(() => storage.addGoodToBasket(uuid))(reason === ProductView.Addition)
    }

    function openScannedDishPage() {
        if (!scannedDishWaits || !machine.MENU_BROWSING || !storage.activeGood)
            return
        scannedDishWaits = false
        const dish = storage.menuGood(storage.activeGood.sourceUuid)
        const show = () => configure(null, storage.activeGood, null, false, added => {
            if (added) {
                storage.moveToBasket()
                suggestWith(dish, false)
            }
            scannedDishDone()
        })
        if (!ageGate.ageVerification(storage.activeGood, show))
            show()
    }

    // The back office may take the line away while it is edited, so it is looked up again.
    function editLine(item, line) {
        if (isEngaged)
            return
        const uuid = line.uuid
        line.saveState()
        configure(item, line, item.image, true, added => {
            if (!added && storage.basket.get(uuid))
                storage.basket.get(uuid).restoreState()
        })
    }

    function offerUpgrade(item, line) {
        if (!isEngaged)
            triggerPackagePopup.offer(item, line, true)
    }

    // False when the dish's combos are offered first.
    function prepareToOpenProduct(item, product) {
        if (product.sourceUuid === declinedUuid || !product.relatedPackages.toVarArray().some(combo => combo.isEnabled))
            return true
        triggerPackagePopup.offer(item, product, false)
        return false
    }

    // Makes the good the draft and adds it: at once, or when the guest has configured it, and then calls `configured`.
    function take(item, product, image, configured) {
        if (!storage.createGood(product.sourceUuid))
            return
        const draft = storage.activeGood
        if (QuickAdd.applies(draft)) {
            viewFor(draft).quickAddAnimation(item, draft, image)
            storage.moveToBasket()
            return
        }
        configure(item, draft, image, false, added => {
            if (added) {
                storage.moveToBasket()
                configured()
            }
        })
    }

    // `done` is told once whether the guest has confirmed.
    function configure(item, good, image, fromCart, done) {
        const view = viewFor(good)
        if (view === packageView)
            view.open(item, good, image, fromCart)
        else
            view.open(item, good, image, false, fromCart)
        view.closeHandler = reason => done(reason === ProductView.Addition)
    }

    function viewFor(good) {
        return good instanceof CppPackage ? packageView : productView
    }

    function suggestWith(product, withListName) {
        const list = product instanceof Dish && !product.relatedGoods.isEmpty ? product.relatedGoods.getFirst() : null
        if (list)
            suggest(list.goods, withListName ? list.name : "")
    }

    // Returns whether there was anything to suggest.
    function suggest(goods, annotation) {
        if (!goods.toVarArray().some(good => good.isEnabled && !good.hidden))
            return false
        relatedProductsPopup.model = goods
        relatedProductsPopup.annotation = annotation
        relatedProductsPopup.open()
        return true
    }

    RelatedProductsPopup {
        id: relatedProductsPopup
        objectName: "relatedProductsPopup"
        onItemClicked: root.openRelated(item, product)
    }

    ComboOffer {
        id: triggerPackagePopup
        packageView: packageView
        onDishChosen: {
            root.declinedUuid = dish.sourceUuid
            root.openDish(card, dish)
        }
    }

    ComboAssembly {
        id: packageView
        cartButton: root.cartButton
        productView: productView
        ageGate: root.ageGate
    }

    ProductView {
        id: productView
        objectName: "productView"
        anchors.fill: parent
        cartButton: root.cartButton
        onClosed: {
            const handler = closeHandler
            closeHandler = null
            if (handler)
                handler(reason)
        }
    }

    Connections {
        target: storage

        function onActiveDishCreated() {
            root.scannedDishWaits = true
            root.openScannedDishPage()
        }
    }
}
