import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// The end of a visit: "printing", "digital", "preorder", "placingError" or "receiptError".
Dialogue {
    id: root

    property string orderNumber
    property string qrImageId
    readonly property bool isError: state === "placingError" || state === "receiptError"

    signal clicked()

    state: "printing"
    openAnimationDuration: 0
    topGap: 400
    belowGap: 50
    frame.color: isError ? "#40E63A3A" : Style.lumet.blurBackground

    below: [
        Caption {
            opacity: root.orderNumber ? 1 : 0
            text: qsTr("Your order number is")
            size: 40
        },
        Caption {
            height: 240 * Style.scaleFactor
            text: root.orderNumber
            span: 900
            size: 200
            wrapMode: Text.NoWrap
            fontSizeMode: Text.HorizontalFit

            MouseArea {
                objectName: "orderNumberButton"
                anchors.fill: parent
                onClicked: root.clicked()
            }
        },
        Gap { size: 90 },
        Heading {
            id: footer
            height: 60 * Style.scaleFactor
            text: root.state === "printing" ? qsTr("Don't forget to pick up your printed receipt") : ""
            size: 20
        },
        Chevron { opacity: footer.text ? 1 : 0 }
    ]

    Gap { size: 80 }

    Heading {
        text: root.state === "preorder" ? qsTr("Please, pay for your order at the cashier counter")
            : root.state === "placingError" ? qsTr("Attention, placing order error!")
            : root.isError ? qsTranslate("PrefiscalPrintingPopup", "Printing fiscal receipt error")
            : qsTr("Payment was successful")
    }

    Gap {}

    Heading {
        visible: text !== ""
        text: root.state === "placingError"
              ? qsTr("The order cannot be placed, please contact manager<br>and provide your order number at the cashier counter")
              : root.state === "receiptError" ? qsTr("Please contact a cashier")
              : root.state === "digital" ? qsTr("An electronic receipt was sent to you") : ""
        size: 24
        markup: true
    }

    Gap { size: 30 }

    Picture {
        box: Qt.size(350, 350)
        builtIn: root.isError ? "qrc:/basic/img/error.svg"
               : root.qrImageId ? "image://media/" + root.qrImageId
               : root.state === "digital" ? "qrc:/lumet/img/digitalReceipt.png" : "qrc:/lumet/img/receiptOrderNumber.png"
        // Each order's picture has the same id.
        cache: false
    }

    Gap { size: 90 }
}
