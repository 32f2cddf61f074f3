import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// The sum of the order, and the two ways to get its receipt.
Rectangle {
    id: root

    signal printClicked()
    signal sendClicked()

    component Link: Pressable {
        id: link

        property bool marked: false

        implicitWidth: implicitContentWidth
        implicitHeight: 60 * Style.tavrin.scaleFactor

        contentItem: TavText {
            text: link.text
            size: 36
            color: link.pressed || link.marked ? Style.tavrin.primary : Style.tavrin.surfaceOn
            font.underline: true
            wrapMode: Text.NoWrap
        }
    }

    height: 825 * Style.tavrin.scaleFactor
    radius: 16 * Style.tavrin.scaleFactor

    Logo { y: 43 * Style.tavrin.scaleFactor }

    Column {
        x: 43 * Style.tavrin.scaleFactor
        y: 280 * Style.tavrin.scaleFactor
        width: parent.width - 2 * x
        spacing: 24 * Style.tavrin.scaleFactor

        Title {
            text: qsTr("Order")
            size: 48
        }

        PriceBlock {
            objectName: "total"
            width: parent.width
            height: 60 * Style.tavrin.scaleFactor
            alignment: Qt.AlignRight
            // Of an order that is paid in part the rest, and of one that has just been paid not "0".
            value: storage.basket.remainingSum > 0 ? storage.basket.remainingSum : storage.basket.sum
            fontSize: 36
            fontColor: Style.tavrin.surfaceOn

            TavText {
                width: 300 * Style.tavrin.scaleFactor
                height: parent.height
                text: qsTr("Total sum")
                size: 36
                horizontalAlignment: Text.AlignLeft
            }
        }

        Rectangle {
            width: parent.width
            height: 1
            color: Style.tavrin.surfaceOn
        }

        Title {
            topPadding: 40 * Style.tavrin.scaleFactor
            text: qsTr("Check")
            size: 48
        }

        Link {
            text: qsTr("Print check")
            onClicked: root.printClicked()
        }

        Link {
            visible: settings.allowedReceiptDeliveryMethods.includes("email")
            text: qsTr("Send check")
            marked: customer.receiptDeliveryAddress !== ""
            onClicked: root.sendClicked()
        }
    }
}
