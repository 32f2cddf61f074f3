import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../views"

// The loyalty popup, tied to the loyalty chart.
LoyaltyChoicePopup {
    id: root

    property bool isRegistration: false
    // The code is asked for a payment with points.
    property bool isForceRequestCode: false

    readonly property list<QtObject> codeEvents: [
        Base.ChartEvent {
            stateMachine: loyaltyMachine
            events: ["loyalty.request.success"]
            onOccurred: {
                root.state = "pushConfirmation"
                root.open()
            }
        },
        Base.ChartEvent {
            stateMachine: loyaltyMachine
            events: ["loyalty.request.error"]
            onOccurred: {
                if (root.isForceRequestCode)
                    root.failPayment()
                else if (root.isOpen)
                    root.state = "sendNotificationError"
                else
                    loyaltyMachine.submitEvent("loyalty.ui.close")
            }
        },
        Base.ChartEvent {
            stateMachine: loyaltyMachine
            events: ["loyalty.verify.wrong"]
            onOccurred: root.state = "pushConfirmationError"
        },
        Base.ChartEvent {
            stateMachine: loyaltyMachine
            events: ["loyalty.verify.error"]
            onOccurred: root.isForceRequestCode ? root.failPayment() : root.refuseDetails()
        },
        Base.ChartEvent {
            stateMachine: loyaltyMachine
            events: ["loyalty.verify.success"]
            onOccurred: {
                if (root.isForceRequestCode) {
                    root.isForceRequestCode = false
                    root.close()
                    root.verifyCodeCallBack()
                }
            }
        }
    ]

    signal abandoned()

    function forget() {
        isRegistration = false
        isForceRequestCode = false
        reset()
    }

    // The fields are empty when an answer, or the guest, opens the closed popup again.
    function recallNumber() {
        if (customer.selectedType === Style.phoneNumber)
            phoneNumber = customer.identifier.slice(2)
        else if (customer.selectedType === Style.manual)
            cardNumber = customer.identifier
    }

    function startRegistration() {
        // Refused just now. The same data would only bring another code, and the same end.
        if (screen === "sendNotificationError") {
            loyaltyMachine.submitEvent("loyalty.ui.back")
            return
        }
        recallNumber()
        isRegistration = true
        registrationSent = false
        customer.requestCodeType = RequestCodeType.Register
        state = loyaltyMachine.registerNameless ? "forcedPhoneRegister" : "registration"
    }

    // The guest has closed the popup before the answer about the account, and has come back to it.
    function resumeWaiting() {
        recallNumber()
        state = customer.selectedType === Style.card ? "qrcode"
              : customer.selectedType === Style.manual ? "busyManualCard" : "busyPhoneNumber"
        open()
    }

    // Back to where the guest has named the account, which now shows that it was not found.
    function showRefusal(mayRegister) {
        if (mayRegister && settings.identifierTypes.includes("phone"))
            state = "phoneNumber"
        else if (customer.selectedType === Style.card)
            state = "qrcodeError"
        else
            state = customer.selectedType === Style.manual ? "errorManualCard" : "errorPhoneNumber"
    }

    function refuseDetails() {
        if (isOpen)
            state = "sendUserDataError"
    }

    function showSuccess() {
        state = isRegistration ? "confirmedRegistration" : "confirmed"
        isRegistration = false
        customer.requestCodeType = RequestCodeType.Auth
    }

    function failPayment() {
        isForceRequestCode = false
        close()
        machine.submitEvent("TO_EXT_E")
    }

    function logIn(number) {
        customer.identifier = number
        if (state === "forcedPhoneRegister") {
            loyaltyMachine.submitEvent(customer.skipVerifyOnRegister ? "loyalty.skip.verify" : "loyalty.request")
            return
        }
        state = state === "manualCard" ? "busyManualCard" : "busyPhoneNumber"
        loyaltyMachine.submitEvent("loyalty.ui.login")
    }

    objectName: "loyaltyChoicePopup"
    anchors.centerIn: parent
    width: parent.width - 45 * Style.scaleFactor
    height: 1300 * Style.scaleFactor

    // Only while open: a new type empties the identifier and turns the scanner off.
    onStateChanged: if (isOpen) setDefSelectedType()
    onOpening: setDefSelectedType()
    onClosing: {
        loyaltyMachine.submitEvent("loyalty.ui.close")
        if (isForceRequestCode)
            abandoned()
    }
    onClosed: {
        const callback = closedCallback
        forget()
        callback()
    }

    onBack: close()
    onNext: logIn(phoneOrCardNumber)
    onConfirmedClicked: close()
    onNotificationErrorSkipClicked: close()
    onRegistrationTry: {
        customer.registrationName = name
        loyaltyMachine.submitEvent("loyalty.request")
    }
    onConfirmationTry: {
        customer.verificationCode = number
        loyaltyMachine.submitEvent("loyalty.code.entered")
    }
    onNotificationErrorEnterNumberClicked: {
        phoneNumber = ""
        state = "phoneNumber"
        loyaltyMachine.submitEvent("loyalty.ui.retry")
    }
}
