import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../blocks"

// For an order that the guest already holds in their hands.
Rectangle {
    color: "white"
    clip: true

    Column {
        width: parent.width

        Gap { size: 275 }
        Caption { text: qsTr("Спасибо за заказ!"); color: Look.accent; size: 55; font.weight: Font.DemiBold }
        Gap { size: 75 }
        Caption { text: qsTr("Quelm с доставкой<br>в приложении"); markup: true; size: 55; font.weight: Font.DemiBold }
        Gap { size: 56 }

        Caption {
            text: qsTr("Сканируйте QR-код, скачивайте приложение<br>Quelm, копите баллы, заказывайте<br>доставку и следите за акциями")
            markup: true
            size: 34
        }

        Gap { size: 120 }
        Picture { source: "qrc:/quelm/img/about-app-qrcode.png" }
        Gap { size: 100 }
        Picture { source: "qrc:/quelm/img/quelm6.png" }
    }

    Rectangle {
        anchors.bottom: parent.bottom
        width: parent.width
        height: 172 * Style.scaleFactor
        color: Look.dark

        Base.ScalableImage {
            x: parent.width - width + 20 * Style.scaleFactor
            y: -330 * Style.scaleFactor
            scale: 0.95
            transformOrigin: Item.Bottom
            source: "qrc:/quelm/img/quelm4_2.png"
        }
    }
}
