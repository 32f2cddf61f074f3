import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/blocks" as Blocks
import "../blocks"

// The guest's dialogue with the loyalty programme. The window moves it from state to state as the answers come.
Blocks.BlurPopup {
    id: root

    // Without the country code.
    property alias phoneNumber: phoneEntry.text
    property alias cardNumber: cardEntry.text
    property alias bio: nameEntry.text
    property alias confirmNumber: codeEntry.text
    property var closedCallback: () => {}
    property var verifyCodeCallBack: () => {}

    readonly property bool loyaltyChoiceEnabled: allows("phone") && (allows("card") || allows("manual"))
    // Where the dialogue starts, and where "Back" leads.
    readonly property string defaultState: loyaltyChoiceEnabled ? "loyaltyChoice"
                                         : allows("phone") ? "phoneNumber"
                                         : allows("card") ? "qrcode" : "manualCard"

    // The states that differ only in being busy or showing an error share a screen.
    readonly property string screen: ({
        qrcodeError: "qrcode",
        busyPhoneNumber: "phoneNumber", errorPhoneNumber: "phoneNumber", forcedPhoneRegister: "phoneNumber",
        busyManualCard: "manualCard", errorManualCard: "manualCard",
        pushConfirmationError: "pushConfirmation",
        authExternalError: "sendNotificationError", sendUserDataError: "sendNotificationError",
        confirmedRegistration: "confirmed"
    })[state] || state

    // Cleared by the window when the registration fails and may be tried again.
    property bool registrationSent: false
    readonly property bool awaitsAnswer: state === "busyPhoneNumber" || state === "busyManualCard" || registrationSent
    // An empty basket is never sent for pricing.
    readonly property bool awaitsPrices: !storage.synchronized && storage.basket.count > 0

    signal back()
    signal next(string phoneOrCardNumber)
    signal registrationTry(string name)
    signal confirmationTry(string number)
    signal confirmedClicked()
    signal notificationErrorSkipClicked()
    signal notificationErrorEnterNumberClicked()

    function allows(identifierType) {
        return settings.identifierTypes.includes(identifierType)
    }

    function reset() {
        state = Qt.binding(() => defaultState)
        phoneNumber = cardNumber = bio = confirmNumber = ""
        closedCallback = () => {}
        verifyCodeCallBack = () => {}
    }

    function setDefSelectedType() {
        const type = ({ qrcode: Style.card, manualCard: Style.manual, phoneNumber: Style.phoneNumber })[state]
        if (type)
            customer.selectedType = type
    }

    function showManualCard() {
        cardNumber = ""
        state = "manualCard"
    }

    function goBack() {
        if (screen === "sendNotificationError") {
            notificationErrorSkipClicked()
            return
        }
        if (state === "registration" || state === "forcedPhoneRegister")
            loyaltyMachine.submitEvent("loyalty.ui.back")
        state = defaultState
    }

    function goOn() {
        switch (screen) {
        case "phoneNumber":
        case "manualCard":
            if (state === "forcedPhoneRegister")
                registrationSent = true
            else
                state = screen // a refused number may be sent again as it is
            return next(screen === "phoneNumber" ? "+7" + phoneNumber : cardNumber)
        case "registration":
            return registrationTry(bio)
        case "confirmed":
            return confirmedClicked()
        case "sendNotificationError":
            return notificationErrorEnterNumberClicked()
        }
    }

    state: defaultState
    padding: 0
    background: Panel {}
    onStateChanged: registrationSent = false
    onScreenChanged: confirmNumber = ""
    onConfirmNumberChanged: if (confirmNumber.length === 4) confirmationTry(confirmNumber)

    contentItem: DialogueContent {
        stretches: true
        topPadding: 120 * Style.scaleFactor
        bottomPadding: 20 * Style.scaleFactor
        horizontalPadding: 20 * Style.scaleFactor
        crossSize: root.state === "confirmed" ? 0 : 50
        onCloseClicked: root.back()
        onBack: root.goBack()
        onNext: root.goOn()

        footer.backButton {
            radius: 37.5 * Style.scaleFactor
            text: root.screen === "sendNotificationError" ? qsTr("Skip")
                : root.state === "qrcodeError" || root.state === "forcedPhoneRegister" ? qsTr("Back")
                : root.screen === "manualCard" && (root.loyaltyChoiceEnabled || root.allows("card")) ? qsTr("Back")
                : ["phoneNumber", "registration"].includes(root.screen) && root.loyaltyChoiceEnabled ? qsTr("Back")
                : ""
        }

        footer.nextButton {
            radius: 37.5 * Style.scaleFactor
            text: root.screen === "sendNotificationError" ? (root.allows("phone") ? qsTr("Enter number") : "")
                : ["loyaltyChoice", "qrcode", "pushConfirmation", "pushConfirmationError"].includes(root.state) ? ""
                : qsTr("Next")
            busy: root.awaitsAnswer
                  || (root.awaitsPrices && (root.screen === "phoneNumber" || root.screen === "manualCard"
                                            || root.state === "confirmed"))
            enabled: !footer.nextButton.busy && ({
                phoneNumber: phoneEntry.isComplete,
                manualCard: root.cardNumber.length > 1,
                registration: root.bio.trim() !== "",
                confirmed: true,
                sendNotificationError: true
            })[root.screen] === true
        }

        IllustratedScreen {
            visible: root.screen === "loyaltyChoice"
            title.text: qsTr("To accrue points according to the loyalty system, select one of the available methods")
            picture { themeFile: "loyalty_choice.png"; fallback: "bonus_to_ruble.svg"; box: Qt.size(650, 540) }

            OptionButton {
                implicitWidth: 520 * Style.scaleFactor
                primary: true
                text: qsTr("Phone number")
                onClicked: {
                    root.phoneNumber = ""
                    root.state = "phoneNumber"
                }
            }

            OptionButton {
                implicitWidth: 520 * Style.scaleFactor
                primary: true
                text: qsTr("Loyalty card")
                onClicked: customer.identifierTypes & Style.card ? root.state = "qrcode" : root.showManualCard()
            }
        }

        IllustratedScreen {
            visible: root.screen === "qrcode"
            title { text: qsTr("Scan the QR-code or loyalty card"); font.weight: Font.Black; maximumLineCount: 2 }
            picture { themeFile: "loyalty_qr.png"; fallback: "loyaltyChoice.svg" }

            PoppingCaption {
                shown: root.state === "qrcodeError"
                text: qsTr("User not found")
            }

            Link {
                visible: customer.identifierTypes & Style.manual
                text: qsTr("Enter manually")
                onClicked: root.showManualCard()
            }

            Link {
                visible: root.loyaltyChoiceEnabled
                text: qsTr("Another authorization method")
                onClicked: root.state = "loyaltyChoice"
            }
        }

        PhoneEntry {
            id: phoneEntry
            objectName: "phoneEntry"
            visible: root.screen === "phoneNumber"
            enabled: !root.awaitsAnswer
            title: qsTr("Enter your phone number to earn loyalty points")
            isError: root.state === "errorPhoneNumber"
            errorText: qsTr("Check if the entered number is correct,<br>because it is not found in the loyalty system")
            onTyped: if (isError) root.state = "phoneNumber"
        }

        NumberEntry {
            id: cardEntry
            objectName: "cardEntry"
            visible: root.screen === "manualCard"
            enabled: !root.awaitsAnswer
            title: qsTr("Enter your loyalty card number to earn loyalty points")
            input.maxSourceTextLength: 15
            isError: root.state === "errorManualCard"
            errorText: qsTr("Check if the entered loyalty card number is correct,<br>because it is not found in the loyalty system")
            onTyped: root.state = "manualCard"
        }

        NumberEntry {
            id: codeEntry
            objectName: "codeEntry"
            visible: root.screen === "pushConfirmation"
            title: qsTr("Enter code from push or sms notifications")
            input.mask: " - - - - "
            input.maxSourceTextLength: 4
            restartsAfterError: true
            isError: root.state === "pushConfirmationError"
            errorText: qsTr("The number you dialed is incorrect")
            onTyped: root.state = "pushConfirmation"
        }

        TextEntry {
            id: nameEntry
            objectName: "nameEntry"
            visible: root.screen === "registration"
            title: qsTr("Phone number %1 not found,<br> enter your name to register").arg("+7" + root.phoneNumber)
            keyboard.startWithUpperCase: true
        }

        IllustratedScreen {
            readonly property bool registered: root.state === "confirmedRegistration"

            visible: root.screen === "confirmed"
            title.text: registered ? qsTr("You have successfully registered<br> in the loyalty system!")
                                   : qsTr("You have successfully logged<br> in to the loyalty system!")
            title.font.weight: Font.DemiBold
            picture.themeFile: registered ? "loyalty_registration_confirmed.png" : "loyalty_confirmed.png"
            picture.fallback: "loyaltyConfirmed.svg"
        }

        IllustratedScreen {
            visible: root.screen === "sendNotificationError"
            title.text: ({
                authExternalError: qsTr("The loyalty system is not available.<br>Try again, or go on without bonuses"),
                sendUserDataError: qsTr("We could not accept your details.<br>Check the number, or go on without bonuses")
            })[root.state] || qsTr("sendNotificationErrorText")
            title.font.weight: Font.DemiBold
            picture { themeFile: "loyaltyError.png"; fallback: "loyalty-plant-error.svg" }
        }
    }
}
