import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../popups"

// How a guest identifies in the loyalty programme: in the dialogue, or by the code of an application.
Base.LoyaltyFlow {
    id: root

    required property PopupStage stage
    // The kiosk knows the guest's points.
    readonly property bool hasAccount: customer.isLoggedIn && !identifiesByApp
    readonly property bool asksForCard: loyaltyPlantScanPopup.isOpen
                                        || loyaltyChoicePopup.isOpen && loyaltyChoicePopup.screen === "qrcode"
    readonly property bool showsResult: loyaltyChoicePopup.visible
                                       && ["confirmed", "loyaltyLogout"].includes(loyaltyChoicePopup.screen)

    function reset() {
        isExcused = false
    }

    function dismiss() {
        dialogue.dismiss()
        loyaltyPlantScanPopup.closeAtOnce()
        loyaltyPlantErrorPopup.closeAtOnce()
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

    dialogue: loyaltyChoicePopup
    codePopup: loyaltyPlantScanPopup
    codeErrorPopup: loyaltyPlantErrorPopup

    LoyaltyDialogue {
        id: loyaltyChoicePopup
        stage: root.stage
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
