import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../blocks"
import "../buttons"

Rectangle {
    id: root

    property real sum: 0
    // The bank takes no smaller payment by QR code.
    readonly property bool offersQrCode: sum >= 10 && customer.paymentsTypes.includes("sbp")
    // The guest has chosen a way to pay, or to go back; one more choice would strand the chart.
    property bool isLocked: false
    // The QR code is being prepared.
    readonly property bool awaitsQrCode: isLocked && machine.AUTH_PROC

    signal creditCardClicked()
    signal qrCodeClicked()
    signal back()

    component WayButton: FlatButton {
        anchors.horizontalCenter: parent.horizontalCenter
        width: 705 * Style.scaleFactor
        height: 112.5 * Style.scaleFactor
        radius: height / 2
        spacing: 30 * Style.scaleFactor
        color: Look.dark
        textSize: 35
    }

    color: "white"

    Column {
        width: parent.width
        enabled: !root.isLocked

        Gap { size: 270 }
        Picture { source: "qrc:/quelm/img/coin.png" }
        Gap { size: 115 }
        Caption { text: Look.price(root.sum); size: 90; font.weight: Font.ExtraBold }
        Gap { size: 38 }
        Caption { text: qsTr("Выберите способ<br>оплаты"); markup: true; size: 56; font.weight: Font.ExtraBold }
        Gap { size: 161.25 }

        WayButton {
            text: qsTr("Оплата картой")
            icon.source: "qrc:/quelm/img/credit_card.svg"
            icon.width: 58 * Style.fontScaleFactor
            icon.height: 45 * Style.fontScaleFactor
            onClicked: root.creditCardClicked()
        }

        Gap { size: 45 }

        WayButton {
            visible: root.offersQrCode
            text: qsTr("Оплата по QR")
            icon.source: "qrc:/quelm/img/qr.svg"
            icon.width: 52.5 * Style.fontScaleFactor
            icon.height: 52.5 * Style.fontScaleFactor
            onClicked: root.qrCodeClicked()

            Base.BusyIndicator {
                anchors.verticalCenter: parent.verticalCenter
                x: 40 * Style.scaleFactor
                width: 52.5 * Style.scaleFactor
                height: width
                visible: root.awaitsQrCode
                running: visible
                color: "white"
            }
        }
    }

    LowControlBlock {
        anchors.bottom: parent.bottom
        width: parent.width

        CancelButton {
            width: 335.6 * Style.fontScaleFactor
            height: parent.height
            radius: height / 2
            color: Look.dark
            textSize: 36
            // The back office may take its time to prepare a payment.
            enabled: (!root.isLocked || root.awaitsQrCode) && !pause.running
            onClicked: {
                root.isLocked = true
                pause.start()
                root.back()
            }
        }
    }

    // After the payment that is called off the same button goes one step further back.
    Timer {
        id: pause
        interval: 750
    }
}
