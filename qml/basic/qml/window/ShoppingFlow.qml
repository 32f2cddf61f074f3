import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components/base" as Base
import "../pages"

// From the start page through the menu and the cart to the guest's "Pay".
Base.VisitFlow {
    id: root

    required property Item products
    required property LoyaltyFlow loyalty
    required property Notices notices
    required property AgeGate ageGate
    required property QuitQuestion quitQuestion
    property bool startedByScan: false

    readonly property alias menuPage: menuPage
    readonly property alias cartPage: cartPage
    readonly property alias floatingFooter: floatingFooter
    readonly property bool hasFloatingFooter: settings.menuFooterMode === "singleFooter"
    readonly property Item startPage: settings.startPageType === "promo" ? promoPage
                                    : settings.startPageType === "category" ? categoryPage : null
    readonly property bool showsStartPage: stack.currentItem === promoPage || stack.currentItem === categoryPage
    readonly property bool showsMenu: stack.currentItem === menuPage
    readonly property bool showsCart: stack.currentItem === cartPage
    readonly property bool asksLocator: stack.currentItem === locatorPage

    function reset() {
        selectFirstCategory()
        promoPage.reset()
        categoryPage.reset()
        menuPage.reset()
    }

    function selectFirstCategory() {
        menuPage.setSelectedCategoryUid(menuPage.firstCategoryUid(), true)
    }

    function showMenuFromTop() {
        stack.moveTo(menuPage)
        selectFirstCategory()
    }

    function showFirstPage() {
        if (machine.getRetail)
            core.orderInside = true
        // The stop list may have changed while the kiosk was waiting.
        if (!stack.has(menuPage))
            menuPage.setSelectedCategoryUid(menuPage.firstCategoryUid(), false)
        if (stack.has(cartPage) || machine.getRetail || !settings.showMenuPage) {
            stack.moveTo(cartPage)
        } else if (startPage && startedByScan) {
            stack.moveTo(startPage, StackView.Immediate)
            stack.moveTo(menuPage)
        } else {
            stack.moveTo(startPage || menuPage)
        }
    }

    function leaveMenu(toStartPage) {
        if (toStartPage)
            stack.moveTo(startPage)
        else
            quitQuestion.ask()
    }

    function leaveCart() {
        if (machine.getRetail)
            quitQuestion.ask()
        else if (settings.showMenuPage)
            stack.moveTo(menuPage)
        else
            quitQuestion.askUnlessEmpty()
    }

    Base.PageShelf {
        PromoPage {
            id: promoPage
            objectName: "promoPage"
            loyaltyIdentified: root.loyalty.loyaltyIdentified
            extraFooterHeight: root.hasFloatingFooter ? floatingFooter.height + floatingFooter.anchors.margins : 0
            onVisibleChanged: if (visible) root.loyalty.openOnceIfForced()
            onBack: root.quitQuestion.askUnlessEmpty()
            onLoyaltyClicked: root.loyalty.open()
            onCouponClicked: root.notices.askCoupon()
            onCategoryClickedByUid: {
                root.stack.moveTo(menuPage)
                menuPage.setSelectedCategoryUid(uid, true)
            }
            onDishClicked: {
                root.products.openGood(product, sourceRect, destRect, item)
                root.stack.moveTo(menuPage)
            }
            onBannerClickedOpenDish: {
                const good = storage.menuGood(uuid)
                if (good && good.isEnabled) {
                    root.products.openGood(good, sourceRect, destRect, item)
                    root.showMenuFromTop()
                }
            }
        }

        CategoryPage {
            id: categoryPage
            objectName: "categoryPage"
            loyaltyIdentified: root.loyalty.loyaltyIdentified
            onVisibleChanged: if (visible) root.loyalty.openOnceIfForced()
            onBack: root.quitQuestion.askUnlessEmpty()
            onLoyaltyClicked: root.loyalty.open()
            onCouponClicked: root.notices.askCoupon()
            onCategoryClicked: {
                root.stack.moveTo(menuPage)
                menuPage.setSelectedCategoryIndex(index, true)
            }
        }

        MenuPage {
            id: menuPage
            objectName: "menuPage"
            loyaltyIdentified: root.loyalty.loyaltyIdentified
            floatingFooter: root.hasFloatingFooter ? root.floatingFooter : null
            floatingFooterMargin: root.floatingFooter.anchors.margins
            onVisibleChanged: if (visible) root.loyalty.openOnceIfForced()
            onBack: root.leaveMenu(root.startPage !== null)
            onNext: root.stack.moveTo(cartPage)
            onLoyaltyClicked: root.loyalty.open()
            onCouponClicked: root.notices.askCoupon()
            onDishClicked: root.products.openGood(product, sourceRect, destRect, item)
            onPackageClicked: root.products.openGood(product, sourceRect, destRect, item)
            onDishQuickAddClicked: root.products.quickAdd(product, sourceRect, destRect, item)
            onProductRemoveClicked: root.notices.removeFromPreview(product)
        }

        CartPage {
            id: cartPage
            objectName: "cartPage"
            enabled: !checkout.isSettled
            isRetail: machine.getRetail
            loyaltyIdentified: root.loyalty.loyaltyIdentified
            onBack: root.leaveCart()
            onNext: checkout.start()
            onLoyaltyClicked: root.loyalty.open()
            onCouponClicked: root.notices.askCoupon()
            onDishEditClicked: root.products.editLine(dishUUID, sourceRect, destRect, item)
            onMakePackageClicked: root.products.offerCombos(product)
            onRelatedProductClicked: root.products.quickAdd(product, sourceRect, destRect, item)
            onRemoveProductTried: root.notices.askRemoval(product)
        }

        LocatorPage {
            id: locatorPage
            objectName: "locatorPage"
            enabled: !checkout.isSettled
            loyaltyIdentified: root.loyalty.loyaltyIdentified
            onVisibleChanged: if (!visible) reset()
            onBack: root.stack.moveTo(cartPage)
            onLoyaltyClicked: root.loyalty.open()
            onWithoutLocatorClicked: checkout.payWithLocator("")
            onNext: checkout.payWithLocator(code)
        }
    }

    SingleFooter {
        id: floatingFooter

        page: root.stack.currentItem === promoPage ? "promo" : root.stack.currentItem === categoryPage ? "category" : "menu"
        shown: root.hasFloatingFooter && (root.showsStartPage || root.showsMenu)
        loyaltyIdentified: root.loyalty.loyaltyIdentified
        onCategoryBack: root.quitQuestion.askUnlessEmpty()
        onPromoBack: root.quitQuestion.askUnlessEmpty()
        onCategoryNext: root.showMenuFromTop()
        onPromoNext: root.showMenuFromTop()
        onMenuBack: root.leaveMenu(root.startPage === promoPage)
        onMenuNext: root.stack.moveTo(cartPage)
        onLoyaltyAuthClick: root.loyalty.open()
        onProductRemoveClicked: root.notices.removeFromPreview(product)
    }

    // Its buttons mean something else on the next page. Covered in between, they count as new ones there.
    MouseArea {
        anchors.fill: floatingFooter
        visible: floatingFooter.visible && root.stack.busy
    }

    Checkout {
        id: checkout
        page: root.showsCart || root.asksLocator ? root.stack.currentItem : null
        loyalty: root.loyalty
        ageGate: root.ageGate
        onLocatorNeeded: root.stack.moveTo(locatorPage)
        onGoodsMissed: root.stack.moveTo(cartPage)
    }

    Base.ChartEvent {
        events: ["entered.MENU_BROWSING"]
        onOccurred: root.showFirstPage()
    }

    Connections {
        target: core
        function onBarcodeScanned() { if (root.showsStartPage) root.stack.moveTo(menuPage) }
    }

    Connections {
        target: storage.basket

        function onCountChanged() {
            menuPage.updateData()
            if (storage.basket.isEmpty && root.showsCart && machine.MENU_BROWSING && root.stack.has(menuPage))
                root.stack.moveTo(menuPage)
        }
    }
}
