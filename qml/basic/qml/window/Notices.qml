import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../views"

// The small dialogues about the basket: removals, the coupon, scan errors and the back office's messages.
Item {
    id: root

    function dismiss() {
        removingPopup.dismiss()
        infoPopup.messages.dismiss()
        for (const popup of [awardPopup, keyboardDrawer, scanErrorPopup])
            popup.closeAtOnce()
    }

    function askCoupon() {
        keyboardDrawer.open()
    }

    // A marked good is removed by scanning its code, so that the code of the piece that stays is the one that is sold.
    function askRemoval(good) {
        const byScan = good.marked === MarkingType.Permissive
        removingPopup.state = byScan ? "permissiveMarking" : "default"
        removingPopup.openProduct(good)
        if (byScan) {
            core.markedToRemove = good.uuid
            core.removingMarked = true
        }
    }

    function removeFromPreview(good) {
        if (good.addedRemotely)
            awardPopup.openProduct(good)
        else if (good.marked === MarkingType.Permissive)
            askRemoval(good)
        else
            good.remove()
    }

    anchors.fill: parent

    ProductRemovingPopup {
        id: removingPopup
        objectName: "productRemovingPopup"
        anchors.centerIn: parent
        width: root.width * 0.8
    }

    AwardProductRemovingPopup {
        id: awardPopup
        objectName: "awardProductRemovingPopup"
        anchors.centerIn: parent
        width: 900 * Style.scaleFactor
        onYesClicked: {
            if (product)
                product.remove()
            close()
        }
    }

    KeyboardDrawer {
        id: keyboardDrawer
        objectName: "keyboardDrawer"
        width: root.width
        onActivateClicked: customer.addCoupon(code)
        onClosed: reset()
    }

    ScanErrorPopup {
        id: scanErrorPopup
        objectName: "scanErrorPopup"
        anchors.centerIn: parent
        width: root.width * 0.8
    }

    InfoPopup {
        id: infoPopup
        objectName: "infoPopup"
        anchors.centerIn: parent
        width: 600 * Style.scaleFactor
    }

    Base.StockNotice {
        onGiven: infoPopup.openMessage(text)
    }

    Connections {
        target: core

        function onRemoveMarkedSuccess() { removingPopup.close() }
        function onRemoveMarkedFailed() { removingPopup.state = "markedNotFound" }

        function onActionReceived(action) {
            try {
                infoPopup.openInfo(action)
            } catch (error) {
                if (error.name !== "InvalidProductError")
                    throw error
                infoPopup.openMessage(error.message)
            }
        }
    }

    Connections {
        target: customer

        function onAddCouponSuccess() { keyboardDrawer.close() }

        function onAddCouponFailed() {
            keyboardDrawer.isError = keyboardDrawer.isOpen
            keyboardDrawer.isBusy = false
        }
    }

    Connections {
        target: storage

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
