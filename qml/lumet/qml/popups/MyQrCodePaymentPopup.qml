import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// The code that the guest's bank application scans.
Dialogue {
    id: root

    // The sum that the code asks for
    property real amount: 0
    readonly property alias remainingTime: countdown.remaining

    onOpened: countdown.start()
    onClosed: countdown.reset()

    Gap { size: 60 }
    Heading { text: qsTr("Scan the QR-code") }
    Gap { size: 15 }
    Heading { text: qsTr("device camera or directly in the bank application"); size: 24 }
    Gap { size: 40 }

    // A camera needs the light margin around the code.
    Rectangle {
        width: 448 * Style.scaleFactor
        height: width
        radius: 24 * Style.scaleFactor

        Base.PaymentCode {
            objectName: "paymentCode"
            anchors.centerIn: parent
            width: 400 * Style.scaleFactor
            smooth: sourceSize.width > width
        }
    }

    Gap { size: 40 }

    Caption {
        text: "%1 %2".arg(Rules.priceText(root.amount)).arg(core.theme.currencySymbol)
        size: 90
        font.weight: Font.ExtraBold
    }

    Gap { size: 30 }
    Caption { text: qsTr("Оплатите в течение"); size: 45; font.weight: Font.ExtraBold }
    Caption { text: countdown.text; size: 100; font.weight: Font.ExtraBold }
    Gap { size: 50 }

    Base.QrCountdown { id: countdown }
}
