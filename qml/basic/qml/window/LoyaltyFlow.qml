import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../views"

// How a guest identifies in the loyalty programme, along the loyalty chart.
Base.LoyaltyFlow {
    id: root

    required property Base.PageStack stack
    readonly property bool loyaltyIdentified: customer.isLoggedIn
    // The popup has opened by itself in this visit.
    property bool isForceOpened: false
    readonly property bool asksForCard: scanPopup.isOpen || choicePopup.isOpen && choicePopup.screen === "qrcode"
    readonly property bool showsResult: choicePopup.isOpen && choicePopup.state.startsWith("confirmed")

    // The guest has given up the code for a payment with points.
    signal codeAbandoned()

    function reset() {
        isForceOpened = false
        isExcused = false
    }

    function dismiss() {
        choicePopup.closedCallback = () => {}
        for (const popup of [choicePopup, scanPopup, successPopup, errorPopup])
            popup.closeAtOnce()
        choicePopup.forget()
    }

    function openOnceIfForced() {
        if (isOffered && settings.forceLoyaltyOpening && !isForceOpened) {
            isForceOpened = true
            open()
        }
    }

    // Has a code sent to the guest, and calls `proceed` once the right one was entered.
    function confirmByCode(proceed) {
        choicePopup.isForceRequestCode = true
        choicePopup.verifyCodeCallBack = proceed
        loyaltyMachine.submitEvent("loyalty.request")
    }

    dialogue: choicePopup
    codePopup: scanPopup
    codeErrorPopup: errorPopup

    LoyaltyDialogue {
        id: choicePopup
        blurItemId: root.stack
        onAbandoned: root.codeAbandoned()
    }

    LoyaltyPlantScanPopup {
        id: scanPopup
        objectName: "loyaltyPlantScanPopup"
        anchors.centerIn: parent
        width: root.width - 45 * Style.scaleFactor
        height: root.height - 80 * Style.scaleFactor
        onOpening: customer.selectedType = Style.card
        onClosing: loyaltyMachine.submitEvent("loyalty.ui.close")
    }

    LoyaltyPlantSuccessPopup {
        id: successPopup
        objectName: "loyaltyPlantSuccessPopup"
        anchors.centerIn: parent
        width: root.width - 180 * Style.scaleFactor
    }

    LoyaltyPlantErrorPopup {
        id: errorPopup
        objectName: "loyaltyPlantErrorPopup"
        anchors.centerIn: parent
        width: root.width - 180 * Style.scaleFactor
        // Otherwise the chart goes on waiting for a code, and the scanner takes goods for one.
        onClosing: loyaltyMachine.submitEvent("loyalty.ui.close")
        onOkClicked: {
            close()
            root.open()
        }
    }

    Base.ChartEvent {
        stateMachine: loyaltyMachine
        events: ["entered.loyalty.ui.configure"]
        onOccurred: {
            choicePopup.isRegistration = false
            customer.requestCodeType = RequestCodeType.Auth
            root.showQuestionOf("loyalty.ui.configure")
        }
    }

    Base.ChartEvent {
        stateMachine: loyaltyMachine
        events: ["entered.loyalty.ui.register"]
        onOccurred: {
            if (root.identifiesByApp) {
                // An account is opened in the application, not here.
                scanPopup.close()
                errorPopup.open()
                return
            }
            root.showQuestionOf("loyalty.ui.register")
            if (choicePopup.isOpen)
                choicePopup.startRegistration()
        }
    }

    Base.ChartEvent {
        stateMachine: loyaltyMachine
        events: ["loyalty.check.not_found", "loyalty.check.error", "loyalty.check.register_card", "loyalty.identify.error",
                 "loyalty.register.error"]
        onOccurred: {
            if (scanPopup.isOpen) {
                scanPopup.close()
                errorPopup.open()
            } else if (choicePopup.isOpen && event.name.endsWith(".error") && loyaltyMachine.lastLoyaltyErrorCode === 2251) {
                choicePopup.state = "authExternalError"
            } else if (event.name === "loyalty.register.error") {
                choicePopup.refuseDetails()
            } else if (choicePopup.isOpen) {
                choicePopup.showRefusal(event.name === "loyalty.check.register_card")
            }
        }
    }

    Base.ChartEvent {
        stateMachine: loyaltyMachine
        events: ["loyalty.identify.unverified", "loyalty.identify.verified"]
        onOccurred: {
            scanPopup.close()
            errorPopup.close() // the guest has not confirmed it, but scanned again
            if (choicePopup.isOpen)
                choicePopup.showSuccess()
        }
    }

    Connections {
        target: storage
        function onActiveDishCreated() { root.loyaltyPopup.close() }
        function onRequestDishError() { root.loyaltyPopup.close() }
    }
}
