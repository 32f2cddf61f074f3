import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

ColumnPage {
    id: root

    // It is settled how the receipt reaches the guest.
    property bool paymentFlag: false
    property alias sendCheckbox: sendCheckbox
    property bool isInteractive: true

    // The list has no change signal; it is read each time the page is shown.
    readonly property var paymentTypes: visible ? customer.paymentsTypes : []
    readonly property bool sendsReceipts: settings.allowedReceiptDeliveryMethods.includes("email")
                                          || settings.allowedReceiptDeliveryMethods.includes("sms")

    signal paymentTypeClicked(string type)
    signal back()
    signal selectReceiptMethod()
    signal sendCheckBoxDisabled()
    signal sendCheckBoxEnabled()

    function choose(type) {
        if (machine.getPrefiscal || paymentFlag)
            paymentTypeClicked(type)
        else
            selectReceiptMethod()
    }

    Gap { size: 40 }
    Logo {}
    Gap {}

    Caption {
        text: qsTr("Choose payment option")
        size: 40
    }

    Gap { size: 30 }

    // It may have changed since the cart, or be paid in part.
    Caption {
        text: qsTranslate("CartPage", "Sum to pay: %1 %2").arg(Rules.priceText(storage.basket.remainingSum)).arg(core.theme.currencySymbol)
    }

    Gap { size: 135 }

    ThemeImage {
        themeFile: "paymenttypes.png"
        fallback: "sbp.png"
    }

    Gap { size: 220 }

    OptionColumn {
        OptionButton {
            objectName: "sbpButton"
            visible: root.paymentTypes.includes("sbp")
            primary: true
            busy: !root.isInteractive
            text: qsTr("Pay with")
            spacing: 18 * Style.scaleFactor
            rightIcon.source: "qrc:/basic/img/sbp_logo.svg"
            onClicked: root.choose("sbp")
        }

        OptionButton {
            objectName: "cardButton"
            visible: root.paymentTypes.includes("card")
            primary: true
            busy: !root.isInteractive
            text: qsTr("Pay by credit card")
            onClicked: root.choose("card")
        }

        OptionButton {
            objectName: "preorderButton"
            visible: root.paymentTypes.includes("preorder")
            primary: true
            busy: !root.isInteractive
            text: qsTr("Pay at the cashier")
            onClicked: root.choose("preorder")
        }
    }

    Gap {}

    LinkCheckBox {
        id: sendCheckbox
        objectName: "sendCheckbox"
        visible: root.sendsReceipts
        enabled: root.isInteractive
        checked: true
        text: qsTr("Send an electronic receipt")
        onToggled: checked ? root.sendCheckBoxEnabled() : root.sendCheckBoxDisabled()
    }

    Link {
        visible: root.sendsReceipts
        enabled: root.isInteractive
        text: qsTr("Change how you reciev a receipt")
        onClicked: root.selectReceiptMethod()
    }

    Gap { size: 80 }

    footer: ButtonBar {
        backButton.text: qsTr("Cancel")
        onBack: root.back()
    }
}
