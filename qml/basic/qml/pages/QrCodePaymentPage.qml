import QtQuick 2.15
import QtQuick.Layouts 1.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// The code that the guest's bank application scans.
ColumnPage {
    id: root

    // The sum that the code asks for.
    property real amount: 0

    signal timeExpired()

    function reset() {
        countdown.reset()
    }

    function startTimer() {
        countdown.start()
    }

    Gap { size: 40 }
    Logo {}
    Gap {}

    Caption {
        text: qsTr("Scan the QR-code")
    }

    Gap { size: 20 }

    Caption {
        text: qsTr("device camera or directly in the bank application")
        size: 24
    }

    Gap { size: 75 }

    // White in every palette: a camera needs the light margin around the code.
    Panel {
        Layout.alignment: Qt.AlignHCenter
        implicitWidth: 448 * Style.scaleFactor
        implicitHeight: implicitWidth
        color: "white"
        opacity: code.status === Image.Ready ? 1 : 0

        Base.PaymentCode {
            id: code
            objectName: "paymentCode"
            anchors.centerIn: parent
            width: 400 * Style.scaleFactor
            smooth: sourceSize.width > width
        }
    }

    Gap { size: 146 }

    Caption {
        objectName: "amount"
        text: Rules.priceText(root.amount) + " " + core.theme.currencySymbol
        size: 90
        font.weight: Font.ExtraBold
    }

    Gap { size: 105 }

    Caption {
        text: qsTr("Оплатите в течение")
        size: 45
        font.weight: Font.ExtraBold
        color: Style.primary
    }

    Gap { size: 45 }

    Panel {
        Layout.alignment: Qt.AlignHCenter
        implicitWidth: 277.5 * Style.scaleFactor
        implicitHeight: 112.5 * Style.scaleFactor
        radius: 12 * Style.scaleFactor
        color: Style.primary
        border.width: 7.5 * Style.scaleFactor
        border.color: Style.primaryOn

        Caption {
            anchors.fill: parent
            text: countdown.text
            size: 60
            font.weight: Font.ExtraBold
            color: Style.primaryOn
        }
    }

    Gap {}

    Base.QrCountdown {
        id: countdown
        onExpired: root.timeExpired()
    }
}
