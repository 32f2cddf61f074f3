import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../popups"

// How a guest identifies in the loyalty programme: in the dialogue, or by the code of an application.
Layer {
    id: root

    required property PopupStage stage
    readonly property alias dialogue: loyaltyChoicePopup
    // The loyalty system has failed, and the guest was told that the order goes on without bonuses.
    property bool isExcused: false
    readonly property bool isOffered: customer.loyaltyProvider !== LoyaltyProvider.None && settings.authEnabled
    readonly property bool identifiesByApp: customer.loyaltyProvider === LoyaltyProvider.LoyaltyPlant
    // The kiosk knows the guest's points.
    readonly property bool hasAccount: customer.isLoggedIn && !identifiesByApp
    readonly property Item loyaltyPopup: identifiesByApp ? loyaltyPlantScanPopup : loyaltyChoicePopup
    readonly property bool showsResult: dialogue.visible && ["confirmed", "loyaltyLogout"].includes(dialogue.screen)

    function reset() {
        isExcused = false
    }

    function dismiss() {
        dialogue.dismiss()
        loyaltyPlantScanPopup.closeAtOnce()
        loyaltyPlantErrorPopup.closeAtOnce()
    }

    // `afterwards` runs when the dialogue has closed, however it has ended.
    function open(afterwards = null) {
        dialogue.closedCallback = afterwards
        if (loyaltyMachine.awaitsAccount() && !identifiesByApp)
            dialogue.resumeWaiting()
        else
            loyaltyMachine.submitEvent("loyalty.ui.open")
    }

    function offerAtCheckout(proceed) {
        if (customer.isLoggedIn || isExcused || identifiesByApp || !isOffered || settings.cartAuthType === "hide")
            proceed()
        else
            open(() => { if (customer.isLoggedIn || isExcused || settings.cartAuthType !== "force") proceed() })
    }

    function askLogout() {
        // Left by a sign-in through the application, which does not open the dialogue.
        dialogue.closedCallback = null
        dialogue.state = "loyaltyLogout"
        dialogue.open()
    }

    function askAccount() {
        dialogue.endRegistration()
        showQuestionOf("loyalty.ui.configure")
    }

    function askRegistration() {
        // An account is opened in the application, not here.
        if (identifiesByApp) {
            showRefusal(false)
            return
        }
        showQuestionOf("loyalty.ui.register")
        if (dialogue.isOpen)
            dialogue.startRegistration()
    }

    // An answer may bring the chart back to a question after the guest has closed the popup and gone on to pay.
    function showQuestionOf(chartState) {
        if (!loyaltyMachine.isActive(chartState) || loyaltyPlantErrorPopup.isOpen)
            return
        if (machine.MENU_BROWSING)
            loyaltyPopup.open()
        else
            loyaltyMachine.submitEvent("loyalty.ui.close")
    }

    function showRefusal(mayRegister) {
        if (loyaltyPlantScanPopup.isOpen) {
            loyaltyPlantScanPopup.closeAtOnce()
            loyaltyPlantErrorPopup.open()
        } else if (dialogue.isOpen) {
            dialogue.showRefusal(mayRegister)
        }
    }

    function showSuccess() {
        loyaltyPlantScanPopup.close()
        loyaltyPlantErrorPopup.close() // the guest has not confirmed it, but scanned again
        if (dialogue.isOpen)
            dialogue.showSuccess()
    }

    LoyaltyDialogue {
        id: loyaltyChoicePopup
        stage: root.stage
        onScreenChanged: if (["sendNotificationError", "generalError"].includes(screen)) root.isExcused = true
    }

    LoyaltyPlantScanPopup {
        id: loyaltyPlantScanPopup
        objectName: "loyaltyPlantScanPopup"
        onOpening: customer.selectedType = Style.card
        onClosing: loyaltyMachine.submitEvent("loyalty.ui.close")
    }

    LoyaltyPlantErrorPopup {
        id: loyaltyPlantErrorPopup
        objectName: "loyaltyPlantErrorPopup"
        // Otherwise the chart goes on waiting for a code, and the scanner takes goods for one.
        onClosing: loyaltyMachine.submitEvent("loyalty.ui.close")
        onOkClicked: closeAndThen(() => { if (machine.MENU_BROWSING) root.open() })
    }
}
