import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../blocks"

Rectangle {
    id: root

    property real sum: 0

    function startTimer() {
        countdown.start()
    }

    function reset() {
        countdown.reset()
    }

    color: "white"

    Base.QrCountdown { id: countdown }

    Column {
        width: parent.width

        Gap { size: 150 }

        Base.PaymentCode {
            objectName: "qrCode"
            anchors.horizontalCenter: parent.horizontalCenter
            width: 510 * Style.scaleFactor
            smooth: implicitWidth > width
        }

        Gap { size: 115 }
        Caption { text: Look.price(root.sum); size: 105; font.weight: Font.DemiBold }
        Gap { size: 60 }

        Caption {
            text: qsTr("Для оплаты отсканируйте этот<br>QR-код камерой<br>или в приложении банка")
            markup: true
            size: 54
            font.weight: Font.DemiBold
        }

        Gap { size: 95 }
        Caption { text: qsTr("Оплатите в течении"); color: Look.faint; size: 43; font.weight: Font.ExtraBold }
        Gap { size: 45 }

        Rectangle {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 277.5 * Style.scaleFactor
            height: 112.5 * Style.scaleFactor
            radius: 12 * Style.scaleFactor
            border.width: 7.5 * Style.scaleFactor
            border.color: "#EEEEEE"

            BodyText {
                anchors.centerIn: parent
                text: countdown.text
                color: Look.faint
                size: 60
                font.weight: Font.ExtraBold
            }
        }
    }
}
