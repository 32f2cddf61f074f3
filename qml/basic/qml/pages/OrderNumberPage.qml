import QtQuick 2.15
import kelvane.zet 1.0
import "../blocks"

OutcomePage {
    id: root

    property string orderNumber
    readonly property bool isError: state === "placingError" || state === "receiptError"

    // The restaurant's own words for a receipt sent by e-mail: one text for the first language, one for all others.
    readonly property string ownEmailText: {
        const texts = core.theme.text.orderNumberPage || {}
        const first = translationManager.translations.count > 0 ? translationManager.translations.getFirst() : null
        return (!first || first.isActive ? texts.primary : texts.secondary) || ""
    }

    readonly property var mainTexts: ({
        preorder: qsTr("Please, pay for your order at the cashier counter"),
        fiscalDummyAndPinpadNotDummy: qsTr("Payment was successful<br>You will receive a receipt along with your order"),
        fiscalDummyAndPinpadDummy: qsTr("You will receive a receipt along with your order"),
        printing: qsTr("Payment was successful"),
        sms: qsTr("Payment was successful<br>The receipt was sent via SMS"),
        email: Rules.escaped(ownEmailText) || qsTr("Payment was successful<br>The receipt was sent on email"),
        placingError: qsTr("The order cannot be placed, please contact manager<br>and provide your order number at the cashier counter"),
        receiptError: qsTranslate("PrefiscalPrintingPage", "Printing fiscal receipt error")
                      + "<br>" + qsTr("Please contact a cashier")
    })

    signal clicked()

    // An order that was not placed has no picture: the id is still that of the one before.
    showsOrderPicture: qrImageId !== "" && !isError
    fallbackImage: isError ? "error.svg" : state === "sms" || state === "email" ? "sms.png" : "printing.png"
    // A kiosk that takes no money has no payment to speak of, unless there is one to come.
    mainText: visible && machine.getPreorder && state !== "preorder" && !isError ? "" : mainTexts[state] || ""
    footerText: state === "printing" ? qsTr("Don't forget to pick up your printed receipt") : ""

    Caption {
        visible: root.orderNumber !== ""
        text: qsTr("Your order number is")
    }

    Caption {
        objectName: "orderNumber"
        text: root.orderNumber
        size: 150
        font.weight: Font.Medium
        wrapMode: Text.NoWrap
        fontSizeMode: Text.HorizontalFit
    }

    MouseArea {
        parent: root
        width: root.width
        height: root.height
        onClicked: root.clicked()
    }
}
