import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../keyboards"
import "loyalty"

// The guest's dialogue with the loyalty programme. The window moves it from state to state as the answers come.
Dialogue {
    id: root

    readonly property bool loyaltyChoiceEnabled: allows("phone") && (allows("card") || allows("manual"))
    readonly property string defaultState: loyaltyChoiceEnabled ? "loyaltyChoice"
                                         : allows("phone") ? "phoneNumber"
                                         : allows("card") ? "qrcode" : "manualCard"

    // The states that differ only in being busy, in an error or in their text share a screen.
    readonly property string screen: ({
        forcedPhoneRegister: "phoneNumber", busyPhoneNumber: "phoneNumber", errorPhoneNumber: "phoneNumber",
        busyQrcode: "qrcode", qrcodeError: "qrcode",
        busyManualCard: "manualCard", errorManualCard: "manualCard",
        pushConfirmationError: "pushConfirmation",
        confirmedRegistration: "confirmed",
        sendUserDataError: "sendNotificationError",
        authExternalError: "generalError"
    })[state] || state

    readonly property EntryField field: ({
        phoneNumber: phone.field, manualCard: card.field, registration: registration.field, pushConfirmation: code.field
    })[screen] || null

    // Set by the window while the back office works on a registration, which has no busy state.
    property bool awaitsAnswer: false
    // An empty basket is never sent for pricing.
    readonly property bool awaitsPrices: !storage.synchronized && storage.basket.count > 0
    readonly property bool busy: state.startsWith("busy") || awaitsAnswer || awaitsPrices
    // The corner button leaves the dialogue here.
    readonly property bool isAtStart: state === "loyaltyChoice" || screen === defaultState && state !== "forcedPhoneRegister"

    signal back()
    // The guest has stepped back from a screen that the chart has asked for.
    signal restarted()
    signal next(string phoneOrCardNumber)
    signal registrationTry(string name)
    signal confirmationTry(string number)
    signal resendClicked()
    signal confirmedClicked()
    signal notificationErrorSkipClicked()
    signal notificationErrorEnterNumberClicked()
    signal confirmLogout()
    signal cancelLogout()

    function allows(identifierType) {
        return settings.identifierTypes.includes(identifierType)
    }

    function reset() {
        state = Qt.binding(() => defaultState)
        for (const content of [phone, card, registration, code])
            content.field.clear()
    }

    // The fields are empty when an answer, or the guest, opens the closed popup again.
    function recallNumber() {
        if (customer.selectedType === Style.phoneNumber)
            phone.field.text = customer.identifier.slice(2)
        else if (customer.selectedType === Style.manual)
            card.field.text = customer.identifier
    }

    function setDefSelectedType() {
        const type = ({ qrcode: Style.card, manualCard: Style.manual, phoneNumber: Style.phoneNumber })[state]
        if (type)
            customer.selectedType = type
    }

    function ask(entryState) {
        state = entryState
        if (field)
            field.clear()
    }

    function goBack() {
        if (isAtStart)
            back()
        else if (screen === "manualCard" && allows("card"))
            state = "qrcode"
        else if (["phoneNumber", "qrcode", "manualCard"].includes(screen) && state !== "forcedPhoneRegister")
            state = defaultState
        else
            restarted()
    }

    state: defaultState
    width: (["manualCard", "confirmed", "loyaltyLogout"].includes(screen) ? 900 : 800) * Style.scaleFactor
    topGap: ({ phoneNumber: 250, manualCard: 300, registration: 280, pushConfirmation: 340 })[screen] || 0
    belowGap: ({ phoneNumber: 132, manualCard: 112, registration: 160, pushConfirmation: 222 })[screen] || 0
    corner.text: screen === "confirmed" || screen === "loyaltyLogout" ? "" : isAtStart ? qsTr("Cancel") : qsTr("Back")
    ornament.visible: field !== null || screen === "qrcode"
    ornament.box: Qt.size(300, 282)
    ornament.builtIn: "qrc:/lumet/img/bonus_to_ruble.svg"

    onStateChanged: console.debug("LoyaltyChoicePopup state:", state)
    onCornerClicked: goBack()

    below: [
        NumpadPanel {
            visible: root.field !== null && root.screen !== "registration"
            field: root.field
        },
        NamePanel {
            visible: root.screen === "registration"
            box: Qt.size(980, 400)
            field: registration.field
        }
    ]

    LoyaltyChoiceContent {
        visible: root.screen === "loyaltyChoice"
        onPhoneClicked: root.ask("phoneNumber")
        onCardClicked: root.ask(customer.identifierTypes & Style.card ? "qrcode" : "manualCard")
    }

    LoyaltyPhoneNumber {
        id: phone
        visible: root.screen === "phoneNumber"
        isError: root.state === "errorPhoneNumber"
        busy: root.busy
        onEdited: if (isError) root.state = "phoneNumber"
        onNext: root.next(number)
    }

    LoyaltyManualCardContent {
        id: card
        visible: root.screen === "manualCard"
        isError: root.state === "errorManualCard"
        busy: root.busy
        onEdited: if (isError) root.state = "manualCard"
        onNext: root.next(cardNumber)
    }

    LoyaltyQrCodeContent {
        visible: root.screen === "qrcode"
        isError: root.state === "qrcodeError"
        busy: root.state === "busyQrcode"
        onManualClicked: root.ask("manualCard")
    }

    LoyaltyRegistration {
        id: registration
        visible: root.screen === "registration"
        phoneNumber: phone.field.text
        busy: root.awaitsAnswer
        onRegistrationTry: root.registrationTry(name)
    }

    LoyaltyPushConfirmation {
        id: code
        visible: root.screen === "pushConfirmation"
        isError: root.state === "pushConfirmationError"
        onEdited: if (isError) root.state = "pushConfirmation"
        onConfirmationTry: root.confirmationTry(number)
        onResendClicked: root.resendClicked()
    }

    LoyaltyConfirmedContent {
        visible: root.screen === "confirmed"
        text: root.state === "confirmedRegistration" ? qsTr("You have successfully registered<br> in the loyalty system!")
                                                     : qsTr("You have successfully logged<br> in to the loyalty system!")
        busy: root.awaitsPrices
        onConfirmedClicked: root.confirmedClicked()
    }

    LoyaltyLogoutContent {
        visible: root.screen === "loyaltyLogout"
        onConfirmLogout: root.confirmLogout()
        onCancelLogout: root.cancelLogout()
    }

    LoyaltySendNotificationError {
        visible: root.screen === "sendNotificationError"
        text: root.state === "sendUserDataError" ? qsTr("sendUserDataErrorText") : qsTr("sendNotificationErrorText")
        onSkipClicked: root.notificationErrorSkipClicked()
        onEnterNumberClicked: root.notificationErrorEnterNumberClicked()
    }

    LoyaltyGeneralError {
        visible: root.screen === "generalError"
        text: qsTr("authExternalErrorText")
        onCloseClicked: root.close()
    }
}
