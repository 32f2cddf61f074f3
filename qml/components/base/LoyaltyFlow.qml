import QtQuick 2.15
import kelvane.zet 1.0

// When a guest is asked for an account of the loyalty programme: in the theme's dialogue, or by the code of an
// application.
Item {
    id: root

    // Has `closedCallback`, to be called whenever it has closed, resumeWaiting(), and the name of its `screen`.
    required property Popup dialogue
    required property Popup codePopup
    required property Popup codeErrorPopup
    // The loyalty system has failed, and the order goes on without bonuses.
    property bool isExcused: false
    readonly property bool isOffered: customer.loyaltyProvider !== LoyaltyProvider.None && settings.authEnabled
    readonly property bool identifiesByApp: customer.loyaltyProvider === LoyaltyProvider.LoyaltyPlant
    readonly property Popup loyaltyPopup: identifiesByApp ? codePopup : dialogue

    // `afterwards` runs when the dialogue has closed, however it has ended.
    function open(afterwards = () => {}) {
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

    // An answer may bring the chart back to a question after the guest has closed the popup and gone on to pay.
    function showQuestionOf(chartState) {
        if (!loyaltyMachine.isActive(chartState) || codeErrorPopup.isOpen)
            return
        if (machine.MENU_BROWSING)
            loyaltyPopup.open()
        else
            loyaltyMachine.submitEvent("loyalty.ui.close")
    }

    anchors.fill: parent

    Connections {
        target: root.dialogue
        function onScreenChanged() { if (root.dialogue.screen === "sendNotificationError") root.isExcused = true }
    }

    ChartEvent {
        stateMachine: loyaltyMachine
        events: ["loyalty.check.error", "loyalty.identify.error"]
        onOccurred: if (loyaltyMachine.isOutOfService()) root.isExcused = true
    }
}
