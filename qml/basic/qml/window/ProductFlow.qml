import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../extendableCards"
import "../views"

// How a good gets from a tile into the basket: the cards on which it is configured, and its flight.
// A card works on the draft, `storage.activeGood`, which is added when the card has landed.
Item {
    id: root

    required property Item shopping
    required property AgeGate ageGate

    readonly property Item extendablePackageCard: comboLoader.item
    readonly property bool showsCard: dishCard.isOpen || extendablePackageCard.isOpen
    // The draft is in use. A scan would replace it, and so would a second finger that was already on another tile.
    readonly property bool isBusy: showsCard || offers.usesDraft || spreading.moving
    // A dish was scanned before the visit had come to the menu.
    property bool scannedDishWaits: false

    function dismiss() {
        for (const part of [dishSession, comboChoice, comboSession, offers, quickFlight, spreading])
            part.dismiss()
        infoPopup.closeAtOnce()
        basketTarget.release()
    }

    function reset() {
        offers.promoProductWasOffered = false
        scannedDishWaits = false
    }

    function openGood(good, sourceRect, destRect, item) {
        ageGate.pass(good, () => {
            if (isBusy || good instanceof Dish && offers.offerFor(good))
                return
            if (storage.createGood(good.sourceUuid))
                showDraft(sourceRect, destRect, item, true)
        })
    }

    function quickAdd(good, sourceRect, destRect, item) {
        if (!(good instanceof Dish) || !QuickAdd.applies(good)) {
            openGood(good, sourceRect, destRect, item)
            return
        }
        // By its id, since the guest may make another dish the draft while this one flies.
        const uuid = good.sourceUuid
        const add = () => storage.addGoodToBasket(uuid)
        ageGate.pass(good, () => {
            if (isBusy || offers.offerFor(good))
                return
            // Each tap counts: the one before lands, and leaves the next place to this one.
            quickFlight.land()
            if (item.selected) // by that, the tile has become a counter
                item.increaseClicked()
            else if (shopping.showsMenu)
                quickFlight.start([{ product: good, from: sourceRect, to: basketTarget.reserve(1)[0] }], 500, basketTarget.isFolded, add)
            else
                add()
        })
    }

    function offerCombos(line) {
        offers.offerCombos(line, false)
    }

    function editLine(uuid, sourceRect, destRect, item) {
        const line = storage.basket.get(uuid)
        if (!line || isBusy)
            return
        storage.editGood(uuid)
        const session = sessionFor(line)
        const close = () => {
            item.update()
            session.card.closeToCartCard(Qt.rect(destRect.x, destRect.y, item.width, item.height))
        }
        session.begin(item, () => { line.restoreState(); close() }, close)
        session.card.isSetupMode = true
        session.card.openFromCartCard(line, sourceRect, destRect)
    }

    // The back office may drop a line while the guest is changing it.
    function closeCardOfLostLine() {
        const card = extendablePackageCard.isOpen ? extendablePackageCard : dishCard
        if (card.isOpen && card.isSetupMode && !storage.basket.contains(card.product))
            dismiss()
    }

    // A scanned dish has no tile, so its card rises from the bottom edge.
    function openScannedDishPage() {
        scannedDishWaits = !machine.MENU_BROWSING
        const edge = Qt.rect(width * 3 / 8, height, width / 4, 1)
        if (!scannedDishWaits)
            ageGate.pass(storage.activeGood, () => showDraft(edge, edge, null, true))
    }

    function sessionFor(good) {
        return good instanceof CppPackage ? comboSession : dishSession
    }

    function showDraft(sourceRect, destRect, item, withSizes) {
        quickFlight.land()
        const draft = storage.activeGood
        const session = sessionFor(draft)
        session.begin(item, () => leaveDraft(session, destRect), () => closeToBasket(session))
        dishCard.withSizes = withSizes
        session.card.openFromProductCard(draft, sourceRect, destRect)
    }

    // A guest who goes back from a related good has already said yes to the dish before it.
    function leaveDraft(session, destRect) {
        if (session !== dishSession || dishCard.products.length === 0) {
            session.card.closeToProductCard(destRect)
            return
        }
        if (!dishCard.products.includes(dishCard.product))
            dishCard.product.setAmountToZero()
        closeToBasket(session)
    }

    function closeToBasket(session) {
        const isDish = session === dishSession
        const add = () => storage.moveToBasket()
        offers.close()
        session.hiddenItem = null
        session.closeHandler = add
        if (shopping.showsCart) {
            const cart = shopping.cartPage
            session.card.closeToCartCard(isDish ? cart.nextDishItemGeometry() : cart.nextPackageItemGeometry())
            return
        }

        const goods = isDish ? dishCard.products.slice() : []
        const slots = basketTarget.reserve(Math.max(1, goods.length))
        if (slots.length > 1) {
            const cards = goods.map((product, i) => ({ product, from: slots[0], to: slots[i] }))
            session.closeHandler = () => spreading.start(cards, 600, false, add)
        }
        if (isDish)
            dishCard.closeToProductCard(slots[0], basketTarget.isFolded)
        else
            session.card.closeToProductCard(slots[0])
    }

    anchors.fill: parent

    BasketTarget {
        id: basketTarget
        menuPage: root.shopping.menuPage
    }

    Flight { id: quickFlight }

    // Several goods of one card, from the first of their places to their own
    Flight {
        id: spreading

        MouseArea {
            anchors.fill: parent
            visible: spreading.moving
        }
    }

    OfferDrawers {
        id: offers
        enabled: !root.showsCard
        ageGate: root.ageGate
        onCardRequested: root.showDraft(sourceRect, destRect, item, withSizes)
    }

    Loader {
        id: comboLoader

        anchors.fill: parent
        // Covering it is not enough: a finger that is already on it could close it under its dish.
        enabled: !dishCard.isOpen && !comboChoice.showsSizes && !root.ageGate.isOpen
        sourceComponent: settings.extendablePackageCardType === 1 ? comboCard1 : comboCard2

        Component {
            id: comboCard1

            ExtendablePackageCard_1 {
                objectName: "extendablePackageCard"
                finishWidth: root.width
                finishHeight: root.height
                onInfoClicked: infoPopup.openProduct(product)
            }
        }

        Component {
            id: comboCard2

            ExtendablePackageCard_2 {
                objectName: "extendablePackageCard"
                finishWidth: root.width
                finishHeight: root.height
            }
        }
    }

    CardSession {
        id: comboSession
        card: root.extendablePackageCard
    }

    ComboChoice {
        id: comboChoice
        comboCard: root.extendablePackageCard
        dishSession: dishSession
        ageGate: root.ageGate
    }

    ExtendableProductCard {
        id: dishCard
        objectName: "extendableProductCard"
        anchors.fill: parent
        finishX: 22.5 * Style.scaleFactor
        finishY: 40 * Style.scaleFactor
        finishWidth: root.width - 2 * finishX
        finishHeight: root.height - 2 * finishY
        onInfoClicked: infoPopup.openProduct(product)
        onAgeVerificationRequired: root.ageGate.ask(callback)
    }

    CardSession {
        id: dishSession
        card: dishCard
    }

    ProductInfoPopup {
        id: infoPopup
        objectName: "productInfoPopup"
        anchors.centerIn: parent
        width: 900 * Style.scaleFactor
    }

    Connections {
        target: storage
        function onActiveDishCreated() { root.openScannedDishPage() }
    }

    Connections {
        target: storage.basket

        function onRowsRemoved() { root.closeCardOfLostLine() }
    }

    Connections {
        target: root.shopping

        // The cart must show all that the guest has tapped.
        function onShowsMenuChanged() {
            quickFlight.land()
            if (root.scannedDishWaits)
                root.openScannedDishPage()
        }

        function onShowsCartChanged() {
            if (root.scannedDishWaits)
                root.openScannedDishPage()
            else if (root.shopping.showsCart)
                offers.offerPromoDish()
        }
    }
}
