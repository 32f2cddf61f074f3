import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components/base" as Base
import "../pages"
import "../views"

// From the start of a visit to "Pay": the menu, the search, a dish and the basket.
Base.VisitFlow {
    id: root

    property bool promoProductWasOffered: false
    // The visit was started by a scan, and nothing of that has been shown yet.
    property bool scanWaits: false
    property bool scannedDishWaits: false

    readonly property bool showsDish: stack.currentItem === loader
    readonly property bool showsBasket: stack.currentItem === basketPage
    // A scan would replace the draft that the dish page shows, or open a page under the drawer.
    readonly property bool scannerEnabled: !showsDish && !promoProductDrawer.visible

    function reset() {
        closeOverlays()
        searchDrawer.reset()
        menuPage.reset()
        promoProductWasOffered = false
        scanWaits = false
        scannedDishWaits = false
    }

    function closeOverlays() {
        promoProductDrawer.closeHandler = null
        for (const overlay of [searchDrawer, promoProductDrawer, scanErrorPopup])
            overlay.closeAtOnce()
    }

    function start() {
        visitStart.insist()
    }

    function showWhatWasScanned() {
        if (!machine.MENU_BROWSING || !stack.has(menuPage))
            return
        if (scannedDishWaits) {
            openDishPage(true)
        } else if (scanWaits && !storage.basket.isEmpty) {
            scanWaits = false
            stack.moveTo(basketPage)
        }
    }

    function openDish(dish) {
        if (storage.createGood(dish.sourceUuid))
            openDishPage()
    }

    function openDishPage(scannedDish = false) {
        scanWaits = false
        scannedDishWaits = false
        searchDrawer.close()
        loader.setSource("qrc:/quelm/qml/pages/DishPage.qml", { dish: storage.activeGood, scannedDish })
        stack.moveTo(loader)
    }

    function offerPromoDish() {
        if (promoProductWasOffered || !showsBasket || !machine.MENU_BROWSING)
            return
        if (storage.promoDish && storage.promoDish.isEnabled) {
            promoProductWasOffered = true
            promoProductDrawer.open()
        }
    }

    // The dish may have sold out while it was offered, and the basket takes none that still needs a choice.
    function takePromoDish() {
        if (!storage.promoDish || !storage.promoDish.isEnabled)
            return
        if (storage.promoDish.isSufficient)
            storage.addGoodToBasket(storage.promoDish.uuid)
        else
            openDish(storage.promoDish)
    }

    onScannerEnabledChanged: eventSpy.setActive(scannerEnabled)

    Base.PageShelf {
        MenuPage {
            id: menuPage
            objectName: "menuPage"
            // Covering it is not enough: a finger that is already on a tile would replace the open dish.
            enabled: root.stack.currentItem === menuPage && !searchDrawer.isOpen
            onDishSelected: root.openDish(dish)
            onBack: storage.basket.clear()
            onNext: root.stack.moveTo(basketPage)
            onSearchClicked: searchDrawer.open()
        }

        BasketPage {
            id: basketPage
            objectName: "basketPage"
            enabled: root.showsBasket && !payGate.isSettled
            waitsForPrices: payGate.waitsForPrices
            onBack: root.stack.moveTo(menuPage)
            onNext: payGate.begin()
            onRelatedDishSelected: root.openDish(dish)
            StackView.onActivated: root.offerPromoDish()
        }

        Loader {
            id: loader

            // No second tap while the page leaves
            enabled: root.showsDish
            onVisibleChanged: if (!visible && !root.showsDish) source = ""
            onLoaded: {
                item.back.connect(() => root.stack.pop())
                item.dishAdded.connect(() => {
                    storage.moveToBasket()
                    root.stack.pop()
                })
            }
        }
    }

    SearchDrawer {
        id: searchDrawer
        objectName: "searchDrawer"
        width: root.width
        height: root.height
        onDishClicked: root.openDish(dish)
        onToBasket: {
            close()
            root.stack.moveTo(basketPage)
        }
    }

    PromoProductDrawer {
        id: promoProductDrawer

        property var closeHandler: null

        objectName: "promoProductDrawer"
        width: root.width
        onBack: close()
        onNext: {
            closeHandler = () => root.takePromoDish()
            close()
        }
        onClosed: {
            const handler = closeHandler
            closeHandler = null
            if (handler)
                handler()
        }
    }

    ScanErrorPopup {
        id: scanErrorPopup
        objectName: "scanErrorPopup"
        anchors.centerIn: parent
    }

    Base.StockNotice {
        isUnread: scanErrorPopup.isOpen && scanErrorPopup.message !== ""
        onGiven: scanErrorPopup.tell(text)
    }

    Base.VisitStart { id: visitStart }

    Base.PayGate {
        id: payGate
        isPossible: root.showsBasket
    }

    Base.ChartEvent {
        events: ["entered.CONFIG_ORDER"]
        onOccurred: root.start()
    }

    Base.ChartEvent {
        events: ["entered.MENU_BROWSING"]
        onOccurred: {
            root.stack.moveTo(root.stack.has(basketPage) ? basketPage : menuPage)
            root.showWhatWasScanned()
        }
    }

    Base.ChartEvent {
        events: ["exited.MENU_BROWSING", "entered.PLACING_ORDER", "entered.INPUT"]
        onOccurred: root.closeOverlays()
    }

    Connections {
        target: core

        // It comes after whatever the menu knew of the code.
        function onBarcodeScanned() {
            if (machine.IDLE)
                root.scanWaits = !scanErrorPopup.isOpen
        }
    }

    Connections {
        target: storage

        function onActiveDishCreated() {
            root.scannedDishWaits = true
            root.showWhatWasScanned()
        }

        function onRequestDishError(error) {
            root.scanWaits = false
            scanErrorPopup.show(error)
        }
    }

    Connections {
        target: storage.basket
        function onGoodAdded() { root.showWhatWasScanned() }
    }
}
