import QtQuick 2.15
import "qrc:/components"
import ".."
import "../blocks"
import "../buttons"

Rectangle {
    id: root

    // The receipt that came before the payment is being cancelled.
    property bool awaitsDevice: false

    signal cancelClicked()
    signal retryClicked()

    enabled: !awaitsDevice
    color: "white"

    Column {
        width: parent.width

        Gap { size: 415 }

        Picture {
            anchors.horizontalCenterOffset: 15 * Style.scaleFactor
            source: "qrc:/quelm/img/payment_error.png"
        }

        Gap { size: 225 }

        Caption {
            text: root.awaitsDevice ? qsTr("Пожалуйста, подождите")
                    : qsTr("Ой!<br>Оплата не прошла,<br>попробуйте ещё раз")
            markup: true
            size: 55
            font.weight: Font.DemiBold
        }
    }

    LowControlBlock {
        anchors.bottom: parent.bottom
        width: parent.width
        leftPadding: 56 * Style.fontScaleFactor

        CancelButton {
            width: 311.25 * Style.fontScaleFactor
            height: parent.height
            radius: height / 2
            color: Look.dark
            textSize: 36
            onClicked: root.cancelClicked()
        }

        CancelButton {
            width: 607.5 * Style.fontScaleFactor
            height: parent.height
            radius: height / 2
            color: Look.accent
            textSize: 36
            text: qsTr("Повторить оплату")
            onClicked: root.retryClicked()
        }
    }
}
