import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

EntryPopup {
    id: root

    function apply() {
        if (!Rules.isEmail(text)) {
            state = "error"
            return
        }
        customer.receiptDeliveryMethod = ReceiptDeliveryType.Email
        customer.receiptDeliveryAddress = text
        state = "complited"
    }

    width: 1000 * Style.tavrin.scaleFactor
    tab.text: qsTr("Close")
    title: qsTr("We will send the receipt to your email!")
    label: qsTr("Enter your email")
    placeholder: "name@example.com"
    errorText: qsTr("Invalid email address")
    button.text: qsTr("Apply")
    button.secondary: true
    button.waveFinishColor: Style.tavrin.primary
    keyboard.height: 800 * Style.tavrin.scaleFactor
    keyboard.framed: false
    onOpening: text = customer.receiptDeliveryAddress
    onClosed: text = ""
    onSubmitted: apply()
    onKeyboardContinued: keyboard.close()

    Face {
        shown: root.isDone

        Logo { y: 70 * Style.tavrin.scaleFactor }

        TavText {
            x: 40 * Style.tavrin.scaleFactor
            y: 310 * Style.tavrin.scaleFactor
            width: parent.width - 2 * x
            text: qsTr("Email added successfully")
            size: 37
            maximumLineCount: 3
        }
    }
}
