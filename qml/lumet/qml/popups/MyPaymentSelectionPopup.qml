import QtQuick 2.15
import kelvane.zet 1.0
import "../blocks"
import "../keyboards"
import "payment"

// How to pay, and then how to get the receipt.
Dialogue {
    id: root

    property bool isInteractive: true
    // Kept while the guest is asked about the receipt
    property string selectedType
    readonly property bool asksAddress: state === "receiptSend"

    signal paymentTypeClicked(string type)
    signal back()

    function reset() {
        state = "paymentSelection"
        isInteractive = true
        address.reset()
    }

    function choose(type) {
        selectedType = type
        if (type === "preorder" || machine.getPrefiscal || address.methods.length === 0)
            pay(ReceiptDeliveryType.Paper, "")
        else if (customer.receiptDeliveryMethod !== ReceiptDeliveryType.Paper && customer.receiptDeliveryAddress)
            pay(customer.receiptDeliveryMethod, customer.receiptDeliveryAddress)
        else
            state = "receiptOfferContent"
    }

    function pay(deliveryMethod, deliveryAddress) {
        isInteractive = false
        customer.receiptDeliveryMethod = deliveryMethod
        customer.receiptDeliveryAddress = deliveryAddress
        paymentTypeClicked(selectedType)
    }

    state: "paymentSelection"
    topGap: asksAddress ? 320 : 0
    belowGap: asksAddress ? 160 : 0
    corner.text: asksAddress ? qsTr("Back") : ""
    corner.enabled: isInteractive
    ornament.builtIn: "qrc:/lumet/img/" + (asksAddress ? "receipt.png" : state === "receiptOfferContent" ? "saveEco.png" : "b2_spb.svg")
    ornament.box: asksAddress ? Qt.size(216, 274) : state === "receiptOfferContent" ? Qt.size(215, 215) : Qt.size(276, 300)

    onCornerClicked: state = "receiptOfferContent"
    onClosed: reset()

    below: [
        KeyPanel {
            visible: root.asksAddress && address.byMail
            box: Qt.size(980, 440)

            MyAnimatedKeyboardEng {
                buttonColor: Glass.darkGrey
                onAdd: address.field.add(text)
                onRemoveClicked: address.field.remove()
            }
        },
        NumpadPanel {
            visible: root.asksAddress && !address.byMail
            field: address.field
        }
    ]

    PaymentSelectionContent {
        visible: root.state === "paymentSelection"
        isInteractive: root.isInteractive
        onTypeClicked: root.choose(type)
        onCancelClicked: root.state = "paymentCancel"
    }

    PaymentCancelContent {
        visible: root.state === "paymentCancel"
        onResumeClicked: root.state = "paymentSelection"
        onCancelClicked: root.back()
    }

    PaymentReceiptOfferContent {
        visible: root.state === "receiptOfferContent"
        isInteractive: root.isInteractive
        onReceiptSend: root.state = "receiptSend"
        onReceiptPrint: root.pay(ReceiptDeliveryType.Paper, "")
    }

    PaymentReceiptSend {
        id: address
        visible: root.asksAddress
        isInteractive: root.isInteractive
        onPhoneSend: root.pay(ReceiptDeliveryType.Sms, "+7" + phoneNumber)
        onMailSend: {
            if (Rules.isEmail(mail))
                root.pay(ReceiptDeliveryType.Email, mail)
            else
                emailError = true
        }
    }
}
