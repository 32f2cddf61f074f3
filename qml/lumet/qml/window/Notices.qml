import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../popups"

// The small dialogues about the basket: removals, offers, the coupon, scan errors and the back office's messages.
Layer {
    id: root

    // There is one only while it is shown.
    property Item lclOfferPopup: null
    // For a guest whose goods have sold out since they were chosen
    readonly property string missingGoodsText: stockNotice.words()

    signal scanErrorRead()

    function dismiss() {
        productRemovingPopup.dismiss()
        infoPopup.messages.dismiss()
        for (const popup of [notificationPopup, awardProductRemovingPopup, lclOfferPopup, offersSelectionErrorPopup,
                             couponPopup, scanErrorPopup]) {
            if (popup)
                popup.closeAtOnce()
        }
    }

    function askExit() {
        notificationPopup.state = "cartResetNotification"
        notificationPopup.confirmedCallback = () => machine.submitEvent("TO_IDLE")
        notificationPopup.open()
    }

    function askCoupon() {
        couponPopup.open()
    }

    function showOffers() {
        if (lclOfferPopup || !customer.offerProgram)
            return
        lclOfferPopup = offerComponent.createObject(offerPlace)
        lclOfferPopup.open()
    }

    // A marked good is removed by scanning its code, so that the code of the piece that stays is the one that is sold.
    function askRemoval(line) {
        if (line.addedRemotely) {
            awardProductRemovingPopup.openProduct(line)
            return
        }
        const byScan = line.marked === MarkingType.Permissive
        productRemovingPopup.state = byScan ? "permissiveMarking" : "default"
        productRemovingPopup.openProduct(line)
        if (byScan) {
            core.markedToRemove = line.uuid
            core.removingMarked = true
        }
    }

    function tellOfMissingGoods() {
        infoPopup.openMessage(missingGoodsText)
    }

    function show(action) {
        try {
            infoPopup.openInfo(action)
        } catch (error) {
            if (error.name !== "InvalidProductError")
                throw error
            infoPopup.openMessage(error.message)
        }
    }

    NotificationPopup {
        id: notificationPopup
        objectName: "notificationPopup"
    }

    ProductRemovingPopup {
        id: productRemovingPopup
        objectName: "productRemovingPopup"
    }

    AwardProductRemovingPopup {
        id: awardProductRemovingPopup
        objectName: "awardProductRemovingPopup"
        onYesClicked: {
            if (product)
                product.remove()
            close()
        }
    }

    Layer { id: offerPlace }

    Component {
        id: offerComponent

        OfferPopup {
            objectName: "offerPopup"
            onClosed: {
                root.lclOfferPopup = null
                destroy()
            }
        }
    }

    OffersSelectionErrorPopup {
        id: offersSelectionErrorPopup
        objectName: "offersSelectionErrorPopup"
        onCancelClicked: close()
    }

    CouponPopup {
        id: couponPopup
        objectName: "couponPopup"
        onActivateClicked: customer.addCoupon(code)
        onClosed: reset()
    }

    ScanErrorPopup {
        id: scanErrorPopup
        objectName: "scanErrorPopup"
        onClosed: if (machine.MENU_BROWSING) root.scanErrorRead()
    }

    InfoPopup {
        id: infoPopup
        objectName: "infoPopup"
    }

    Base.StockNotice {
        id: stockNotice
        onGiven: if (machine.MENU_BROWSING) infoPopup.openMessage(text)
    }

    Connections {
        target: core
        function onRemoveMarkedSuccess() { productRemovingPopup.close() }
        function onRemoveMarkedFailed() { productRemovingPopup.state = "markedNotFound" }
        function onActionReceived(action) { if (machine.MENU_BROWSING) root.show(action) }
    }

    Connections {
        target: customer

        function onAddCouponSuccess() { couponPopup.close() }

        function onAddCouponFailed() {
            couponPopup.isError = couponPopup.isOpen
            couponPopup.isBusy = false
        }

        function onOffersSelected() {
            if (root.lclOfferPopup)
                root.lclOfferPopup.close()
        }

        function onOffersSelectionError() {
            const tell = () => { if (machine.MENU_BROWSING) offersSelectionErrorPopup.open() }
            if (root.lclOfferPopup)
                root.lclOfferPopup.closeAndThen(tell)
            else
                tell()
        }
    }

    Connections {
        target: storage

        function onActiveDishCreated() { scanErrorPopup.close() }

        function onRequestDishError(error) {
            scanErrorPopup.state = ScanErrors.stateOf(error)
            scanErrorPopup.open()
        }
    }

    Connections {
        target: storage.basket
        function onGoodAdded() { scanErrorPopup.close() }
    }
}
