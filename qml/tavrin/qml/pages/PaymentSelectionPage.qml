import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../delegates"
import "../views"

TavPage {
    id: root

    // The guest has chosen a way to pay, or to go back; one more choice would strand the chart.
    property bool isLocked: false
    // The one that the guest waits for
    property string chosenType

    signal paymentSelected(string type)
    signal back()
    signal receiptEmailClicked()
    signal receiptPaperClicked()

    function unlock() {
        isLocked = false
        chosenType = ""
    }

    function select(type) {
        isLocked = true
        chosenType = type
        paymentSelected(type)
    }

    color: "#B3000000"

    Column {
        x: 64 * Style.tavrin.scaleFactor
        y: 90 * Style.tavrin.scaleFactor
        width: parent.width - 2 * x
        spacing: 84 * Style.tavrin.scaleFactor
        enabled: !root.isLocked

        OrderSummary {
            width: parent.width
            onPrintClicked: root.receiptPaperClicked()
            onSendClicked: root.receiptEmailClicked()
        }

        Column {
            width: parent.width
            spacing: 40 * Style.tavrin.scaleFactor

            Title {
                width: parent.width
                text: qsTr("Choose a payment method:")
                color: "white"
            }

            PaymentButton {
                type: "card"
                isAwaited: type === root.chosenType
                picture: "qrc:/tavrin/img/pay_by_card.svg"
                text: qsTr("Payment by card")
                onClicked: root.select(type)
            }

            PaymentButton {
                type: "sbp"
                isAwaited: type === root.chosenType
                picture: "qrc:/tavrin/img/sbp.svg"
                text: qsTr("Payment by QR")
                hint: qsTr("Don't have card? Pay by QR code")
                onClicked: root.select(type)
            }

            PaymentButton {
                type: "preorder"
                isAwaited: type === root.chosenType
                picture: "qrc:/tavrin/img/payment_at_the_checkout.svg"
                text: qsTr("Payment at the checkout")
                hint: qsTr("We'll start preparing your order after payment")
                onClicked: root.select(type)
            }
        }
    }

    Pill {
        objectName: "backButton"
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - (264 * Style.tavrin.scaleFactor + height) / 2
        // The back office may take its time to prepare a payment.
        enabled: (!root.isLocked || machine.AUTH_PROC) && !pause.running
        secondary: true
        size: 32
        text: qsTr("Cancel_tavrin")
        onClicked: {
            root.isLocked = true
            pause.start()
            root.back()
        }
    }

    // After the payment that is called off the same button goes one step further back.
    Timer {
        id: pause
        interval: 750
    }
}
