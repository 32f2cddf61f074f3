import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../../blocks"

CentredColumn {
    id: root

    property bool isInteractive: true

    signal typeClicked(string type)
    signal cancelClicked()

    function offers(type) {
        return customer.paymentsTypes.includes(type)
    }

    Gap { size: 90 }
    Heading { text: qsTr("Choose payment option"); span: 520; color: "white" }
    Gap { size: 30 }

    // It may have changed since the cart, or be paid in part.
    Caption {
        text: qsTranslate("CartPage", "Sum to pay: %1 %2").arg(Rules.priceText(storage.basket.remainingSum)).arg(core.theme.currencySymbol)
    }

    Gap { size: 65 }

    CentredColumn {
        spacing: 20 * Style.scaleFactor

        GlassButton {
            objectName: "sbpButton"
            visible: root.offers("sbp")
            palette.button: "#802F2F2F"
            startColor: "#CC2F2F2F"
            busy: !root.isInteractive
            onClicked: root.typeClicked("sbp")

            Row {
                anchors.centerIn: parent
                spacing: 20 * Style.scaleFactor

                Heading {
                    anchors.verticalCenter: parent.verticalCenter
                    width: implicitWidth
                    text: qsTr("Pay with")
                    size: 28
                    color: "white"
                    wrapMode: Text.NoWrap
                }

                Base.ColoredImage {
                    source: "qrc:/basic/img/sbp_logo.svg"
                    color: Style.lumet.blurBackgroundOn
                }
            }
        }

        GlassButton {
            objectName: "cardButton"
            visible: root.offers("card")
            text: qsTr("Pay by credit card")
            busy: !root.isInteractive
            onClicked: root.typeClicked("card")
        }

        GlassButton {
            objectName: "preorderButton"
            visible: root.offers("preorder")
            kind: GlassButton.Skip
            text: qsTr("Pay at the cashier")
            busy: !root.isInteractive
            onClicked: root.typeClicked("preorder")
        }

        Gap { size: 100; visible: !root.offers("sbp") || !root.offers("preorder") }
        Gap { size: 100; visible: !root.offers("card") }

        GlassButton {
            kind: GlassButton.Cancel
            box: Qt.size(500, 80)
            text: qsTr("Cancel")
            // The chart takes no cancelling while it starts a payment.
            enabled: root.isInteractive
            onClicked: root.cancelClicked()
        }
    }

    Gap { size: 90 }
}
