import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../footer"
import "../pages"

// The menu, the cart and the footer that leads from one to the other.
Layer {
    id: root

    required property Base.PageStack stack
    required property ProductFlow products
    required property LoyaltyFlow loyalty
    required property Notices notices
    property bool startedByScan: false
    // What the visit began with is done: the way to the menu, or the scanned dish.
    property bool finishedIdle: false
    property bool loyaltyWasOffered: false

    readonly property alias footer: footer
    readonly property bool showsMenu: stack.currentItem === menuPage
    readonly property bool showsCart: stack.currentItem === myCartPage
    readonly property bool menuStandsFree: finishedIdle && showsMenu && !stack.busy && !products.isOffering
    // A guest who has no menu finds the goods elsewhere, and stays in the cart.
    readonly property bool hasMenu: !machine.getRetail && settings.showMenuPage
    readonly property bool footerAnswers: !stack.busy && isChoosing
    // Otherwise the pages are covered, which does not stop a second finger that is already on one of their buttons.
    readonly property bool isChoosing: machine.MENU_BROWSING && !products.isBusy

    signal payClicked()

    function reset() {
        finishedIdle = false
        loyaltyWasOffered = false
        footer.relatedPopupShownOnCartEntry = false
        Qt.callLater(menuPage.resetCurrentCategoryIndex)
    }

    function showFirstPage() {
        if (showsCart && !storage.basket.isEmpty)
            return
        // Back from the payment, which had nothing left to pay for.
        if (showsCart)
            notices.tellOfMissingGoods()
        stack.moveTo(hasMenu ? menuPage : myCartPage)
        menuPage.resetSubcategory()
        if (!startedByScan || !settings.forceLoyaltyOpening || !storage.basket.isEmpty)
            finishedIdle = true
    }

    function goBack() {
        if (!footerAnswers)
            return
        if (showsCart && hasMenu)
            stack.moveTo(menuPage)
        else if (storage.basket.isEmpty)
            machine.submitEvent("TO_IDLE")
        else
            notices.askExit()
    }

    function goOn() {
        if (!footerAnswers)
            return
        if (showsCart)
            payClicked()
        else
            stack.moveTo(myCartPage)
    }

    function suggestOnCartEntry() {
        if (hasMenu && settings.relatedOnBasket && !footer.relatedPopupShownOnCartEntry && machine.MENU_BROWSING)
            footer.relatedPopupShownOnCartEntry = products.suggest(storage.basket.relatedProducts, "")
    }

    onMenuStandsFreeChanged: {
        if (menuStandsFree && !loyaltyWasOffered && settings.forceLoyaltyOpening && loyalty.isOffered) {
            loyaltyWasOffered = true
            loyalty.open()
        }
    }

    Base.PageShelf {
        MenuPage {
            id: menuPage
            objectName: "menuPage"
            footerHeight: footer.height
            onItemClicked: root.products.openDish(item, product)
            onBannerClicked: root.products.openBanner(item, product)
            onPackageClicked: root.products.openCombo(item, product)
            onCouponClicked: root.notices.askCoupon()
            onOffersClicked: root.notices.showOffers()
        }

        MyCartPage {
            id: myCartPage
            objectName: "myCartPage"
            hasMenu: root.hasMenu
            enabled: root.isChoosing
            onRemoveProductTried: root.notices.askRemoval(product)
            onDishEditClicked: root.products.editLine(item, product)
            onMakePackageClicked: root.products.offerUpgrade(item, product)
            onPromoDishClicked: root.products.openPromoDish(item, product)
            onCouponClicked: root.notices.askCoupon()
            onOffersClicked: root.notices.showOffers()
            onOrderTypeChanged: {
                core.orderInside = inside
                storage.forceSyncBasket()
            }
        }
    }

    Footer {
        id: footer
        objectName: "footer"
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 20 * Style.scaleFactor }
        visible: root.showsMenu || root.showsCart
        backgroundEffectSource: root.stack
        nextEnabled: !root.showsCart || !storage.basket.isEmpty && storage.synchronized && !machine.AUTH_PROC
        balance: root.loyalty.hasAccount ? customer.balance : 0
        loyaltyString: customer.isLoggedIn && customer.selectedType === Style.phoneNumber ? customer.identifier : ""
        onBack: root.goBack()
        onNext: root.goOn()
        onLoyaltySignIn: root.loyalty.open(root.notices.showOffers)
        onLoyaltySignOut: root.loyalty.askLogout()

        Binding on insideCart { value: root.showsCart && !storage.basket.isEmpty }
    }

    // Its buttons mean something else on the next page. Covered in between, they count as new ones there.
    MouseArea {
        anchors.fill: footer
        visible: footer.visible && root.stack.busy
    }

    Connections {
        target: root.stack
        function onBusyChanged() { if (!root.stack.busy && root.showsCart) root.suggestOnCartEntry() }
    }

    Connections {
        target: storage.basket

        function onGoodAdded() { if (machine.MENU_BROWSING) root.finishedIdle = true }

        function onCountChanged() {
            if (storage.basket.isEmpty && root.showsCart && root.hasMenu && machine.MENU_BROWSING)
                root.stack.moveTo(menuPage)
        }
    }
}
