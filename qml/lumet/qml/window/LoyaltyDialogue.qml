import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../popups"

// The loyalty popup, tied to the loyalty chart.
MyLoyaltyChoicePopup {
    id: root

    required property PopupStage stage
    property bool isRegistration: false
    property var closedCallback: null
    // While the code is asked for a payment with points: what goes on with that payment
    property var verifyCodeCallBack: null
    readonly property bool isForceRequestCode: verifyCodeCallBack !== null

    function dismiss() {
        closedCallback = null
        verifyCodeCallBack = null
        closeAtOnce()
        reset()
    }

    function submit(event) {
        loyaltyMachine.submitEvent(event)
    }

    // Whichever question the chart has, it asks for the account again.
    function restart() {
        submit("loyalty.ui.close")
        submit("loyalty.ui.open")
        state = defaultState
    }

    function logIn(number) {
        customer.identifier = number
        if (state === "forcedPhoneRegister") {
            awaitsAnswer = true
            submit(customer.skipVerifyOnRegister ? "loyalty.skip.verify" : "loyalty.request")
            return
        }
        state = screen === "manualCard" ? "busyManualCard" : "busyPhoneNumber"
        submit("loyalty.ui.login")
    }

    function showScanned() {
        if (screen === "qrcode")
            state = "busyQrcode"
    }

    // The guest has closed the popup before the answer about the account, and has come back to it.
    function resumeWaiting() {
        recallNumber()
        state = customer.selectedType === Style.card ? "busyQrcode"
              : customer.selectedType === Style.manual ? "busyManualCard" : "busyPhoneNumber"
        open()
    }

    function showRefusal(mayRegister) {
        if (mayRegister)
            state = allows("phone") ? "phoneNumber" : allows("card") ? "qrcode" : "errorManualCard"
        else if (loyaltyMachine.lastLoyaltyErrorCode === 2251)
            state = "authExternalError"
        else if (customer.selectedType === Style.card)
            state = "qrcodeError"
        else
            state = customer.selectedType === Style.manual ? "errorManualCard" : "errorPhoneNumber"
    }

    function showSuccess() {
        state = isRegistration ? "confirmedRegistration" : "confirmed"
        endRegistration()
    }

    function refuseDetails() {
        if (isOpen)
            state = "sendUserDataError"
    }

    function startRegistration() {
        // Refused just now. The same data would only bring another code, and the same end.
        if (state === "sendUserDataError") {
            submit("loyalty.ui.back")
            return
        }
        recallNumber()
        isRegistration = true
        awaitsAnswer = false
        customer.requestCodeType = RequestCodeType.Register
        if (loyaltyMachine.registerNameless)
            state = "forcedPhoneRegister"
        else if (state !== "registration")
            ask("registration")
    }

    function endRegistration() {
        isRegistration = false
        customer.requestCodeType = RequestCodeType.Auth
    }

    // Has a code sent to the guest, and calls `pay` once the right one was entered.
    function confirmByCode(pay) {
        verifyCodeCallBack = pay
        submit("loyalty.request")
    }

    function askCode() {
        // The guest has closed the popup while the account was looked up, and has gone on to pay.
        if (!isForceRequestCode && !machine.MENU_BROWSING) {
            submit("loyalty.ui.close")
            return
        }
        stage.dismiss()
        state = "pushConfirmation"
        open()
    }

    function showUnsentCode() {
        if (isForceRequestCode) {
            verifyCodeCallBack = null
            close()
            machine.submitEvent("TO_EXT_E")
        } else if (isOpen) {
            state = loyaltyMachine.lastLoyaltyErrorCode === 2041 ? "sendUserDataError" : "sendNotificationError"
        } else {
            submit("loyalty.ui.close")
        }
    }

    function acceptCode() {
        if (isForceRequestCode)
            endPayment(verifyCodeCallBack)
    }

    // The code was not checked, so that it is neither right nor wrong.
    function missAnswer() {
        if (isForceRequestCode)
            giveUpCode()
        else
            refuseDetails()
    }

    function giveUpCode() {
        if (isForceRequestCode)
            endPayment(() => machine.toExternalCancel())
        else
            restart()
    }

    // The payment's next popup comes when this one has closed.
    function endPayment(next) {
        verifyCodeCallBack = null
        closedCallback = next
        close()
    }

    objectName: "loyaltyChoicePopup"

    // Only while open: a new type empties the identifier and turns the scanner off.
    onStateChanged: {
        awaitsAnswer = false
        if (isOpen)
            setDefSelectedType()
    }
    onOpening: setDefSelectedType()
    onClosed: {
        const callback = closedCallback
        closedCallback = null
        submit("loyalty.ui.close")
        reset()
        if (callback)
            callback()
    }

    onBack: close()
    onRestarted: giveUpCode()
    onNext: logIn(phoneOrCardNumber)
    onResendClicked: submit("loyalty.ui.retry")
    onConfirmedClicked: close()
    onNotificationErrorSkipClicked: close()
    onConfirmLogout: loyaltyMachine.submitLogout()
    onCancelLogout: close()
    onRegistrationTry: {
        awaitsAnswer = true
        customer.registrationName = name
        submit("loyalty.request")
    }
    onConfirmationTry: {
        customer.verificationCode = number
        submit("loyalty.code.entered")
    }
    onNotificationErrorEnterNumberClicked: {
        ask("phoneNumber")
        submit("loyalty.ui.retry")
    }

    Connections {
        target: customer
        enabled: root.state === "loyaltyLogout"
        function onLoyaltyLogoutSuccess() { root.close() }
        function onLoyaltyLogoutFailed() { root.close() }
    }
}
