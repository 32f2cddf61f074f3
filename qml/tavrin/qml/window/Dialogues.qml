import QtQuick 2.15
import "qrc:/components/base" as Base
import "../popups"

// The popups over the menu and the cart.
Base.VisitFlow {
    id: root

    signal orderTypeChosen(bool inside)

    function dismiss() {
        for (const popup of [productRemovingPopup, promoCodePopup, sessionExpiredWarningPopup])
            popup.dismiss()
        for (const popup of [orderTypePopup, languageChangePopup, messagePopup])
            popup.closeAtOnce()
    }

    function askToQuit() {
        if (!sessionExpiredWarningPopup.isOpen)
            sessionExpiredWarningPopup.ask(() => machine.submitEvent("TO_IDLE"))
    }

    // By its id, since the back office may take the line away meanwhile.
    function askToRemove(line) {
        const uuid = line.uuid
        productRemovingPopup.message = qsTr("RemoveGoodNameless")
        productRemovingPopup.ask(() => {
            if (storage.basket.get(uuid))
                storage.basket.get(uuid).remove()
        })
    }

    function askToClear() {
        productRemovingPopup.message = qsTr("ConfirmClearBasketMessage")
        productRemovingPopup.ask(() => storage.basket.clear())
    }

    function askPromoCode() {
        promoCodePopup.open()
    }

    function askOrderType() {
        orderTypePopup.open()
    }

    function askLanguage() {
        languageChangePopup.open()
    }

    // The prices may depend on it.
    function changeOrderType(inside) {
        orderTypeChosen(inside)
        storage.forceSyncBasket()
        orderTypePopup.close()
    }

    OrderTypePopup {
        id: orderTypePopup
        objectName: "orderTypePopup"
        blurItemId: root.stack
        onOrderInClicked: root.changeOrderType(true)
        onOrderOutClicked: root.changeOrderType(false)
    }

    LanguageChangePopup {
        id: languageChangePopup
        objectName: "languageChangePopup"
        blurItemId: root.stack
        onLanguageChanged: {
            translationManager.setTranslation(langUuid)
            busy = false
            close()
        }
    }

    ProductRemovingPopup {
        id: productRemovingPopup
        objectName: "productRemovingPopup"
        blurItemId: root.stack
    }

    PromoCodePopup {
        id: promoCodePopup
        objectName: "promoCodePopup"
        blurItemId: root.stack
        onNext: customer.addCoupon(code)
    }

    MessagePopup {
        id: messagePopup
        objectName: "messagePopup"
        z: 2
        blurItemId: root.stack
    }

    SessionExpiredWarningPopup {
        id: sessionExpiredWarningPopup
        objectName: "sessionExpiredWarningPopup"
        z: 3
        blurItemId: root.stack
    }

    Base.StockNotice {
        isUnread: messagePopup.isOpen && messagePopup.message !== ""
        onGiven: messagePopup.tell(text)
    }

    Connections {
        target: storage
        function onRequestDishError(error) { messagePopup.show(error) }
    }

    // A guest who scans a good is still there.
    Connections {
        target: storage.basket
        function onGoodAdded() {
            messagePopup.close()
            sessionExpiredWarningPopup.close()
        }
    }
}
