import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../views"

// Turns the guest's answers about the receipt into the way it is delivered.
CheckSendPopup {
    id: root

    // "Send an electronic receipt" on the page behind
    required property Item checkbox
    readonly property bool isSettled: customer.receiptDeliveryMethod === ReceiptDeliveryType.Paper
                                      ? !checkbox.checked : customer.receiptDeliveryAddress !== ""
    readonly property string knownEmail: allows("email") ? customer.customerEmail : ""
    readonly property string knownPhone: allows("sms") ? customer.customerPhone : ""

    function allows(method) {
        return settings.allowedReceiptDeliveryMethods.includes(method)
    }

    function forget() {
        closeAtOnce()
        reset()
        checkbox.checked = true
    }

    function show(face) {
        state = face
        open()
    }

    function deliver(method, address) {
        customer.receiptDeliveryMethod = method
        customer.receiptDeliveryAddress = address
        checkbox.checked = method !== ReceiptDeliveryType.Paper
        close()
    }

    function preselect() {
        if (!allows("sms") && !allows("email"))
            deliver(ReceiptDeliveryType.Paper, "")
        else if (isSettled) // by this guest, before a payment that failed
            return
        else if (knownPhone)
            deliver(ReceiptDeliveryType.Sms, knownPhone)
        else if (knownEmail)
            deliver(ReceiptDeliveryType.Email, knownEmail)
    }

    objectName: "checkSendPopup"
    anchors.centerIn: parent
    width: 1040 * Style.scaleFactor
    height: 1300 * Style.scaleFactor

    onPhoneSend: deliver(ReceiptDeliveryType.Sms, "+7" + phoneNumber)
    onPrintClicked: deliver(ReceiptDeliveryType.Paper, "")
    onMailSend: {
        if (Rules.isEmail(mail))
            deliver(ReceiptDeliveryType.Email, mail)
        else
            emailError = true
    }
    onNotPrintClicked: {
        if (knownPhone && !knownEmail)
            deliver(ReceiptDeliveryType.Sms, knownPhone)
        else
            deliver(ReceiptDeliveryType.Email, knownEmail)
    }
}
