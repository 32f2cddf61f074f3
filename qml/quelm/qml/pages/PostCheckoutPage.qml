import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../blocks"
import "../buttons"

// For an order that the kitchen prepares, or that is still to be paid.
Rectangle {
    id: root

    property bool isOrderNumberMode: true
    property bool isCooked: true
    // The guest pays at the cash desk.
    property bool isUnpaid: false

    signal inputPhoneNumberClicked()

    color: "white"

    Column {
        width: parent.width
        visible: root.isOrderNumberMode

        Gap { size: 175 }

        Picture {
            width: 353 * Style.scaleFactor
            height: 107 * Style.scaleFactor
            source: "qrc:/quelm/img/logo.png"
            fillMode: Image.PreserveAspectFit
            mipmap: true
        }

        Gap { size: 250 }

        Caption {
            text: qsTr("Спасибо!<br>Номер вашего заказа")
            markup: true
            color: Look.dark
            size: 54
            font.weight: Font.DemiBold
        }

        Gap { size: 45 }
        Caption { text: core.currentOrderNumber; color: "#62B6FF"; size: 135; font.weight: Font.DemiBold }
        Gap { size: 50 }

        Caption {
            text: root.isUnpaid ? qsTr("Оплатите заказ на кассе.<br>Сфотографируйте номер, чтобы не забыть")
                    : qsTr("Сфотографируйте его, чтобы не забыть.<br>Или оставьте номер телефона<br>для оповещения о готовности")
            markup: true
            size: root.isUnpaid ? 46 : 34
        }

        Gap { size: 123 }

        FlatButton {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 705 * Style.scaleFactor
            height: 112 * Style.scaleFactor
            radius: height / 2
            visible: root.isCooked
            textSize: 35 * Style.scaleFactor / Style.fontScaleFactor
            text: qsTr("Сообщить о готовности заказа")
            onClicked: root.inputPhoneNumberClicked()
        }
    }

    Column {
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -footer.height / 2
        width: parent.width
        spacing: 40 * Style.scaleFactor
        visible: !root.isOrderNumberMode

        Picture { source: "qrc:/quelm/img/quelm3.png" }

        Caption {
            text: root.isUnpaid ? qsTr("Спасибо!<br>Оплатите заказ на кассе") : qsTr("Спасибо!<br>Начинаем готовить")
            markup: true
            size: 56.25
            font.weight: Font.ExtraBold
        }
    }

    Rectangle {
        id: footer

        anchors.bottom: parent.bottom
        width: parent.width
        height: 173 * Style.scaleFactor
        color: Look.dark

        Base.ScalableImage {
            id: code
            anchors.verticalCenter: parent.verticalCenter
            x: 75 * Style.scaleFactor
            source: "qrc:/quelm/img/qrcode.png"
        }

        BodyText {
            anchors.verticalCenter: parent.verticalCenter
            x: code.x + code.width + 42 * Style.scaleFactor
            text: qsTr("Доставка, акции и баллы<br>в приложении Quelm")
            textFormat: Text.StyledText
            color: "white"
            size: 26.5
            font.weight: Font.DemiBold
        }

        Base.ScalableImage {
            x: emblem.x - width
            y: -180 * Style.scaleFactor
            source: "qrc:/quelm/img/quelm4.png"
        }

        Base.ScalableImage {
            id: emblem
            anchors.verticalCenter: parent.verticalCenter
            x: parent.width - width - 63 * Style.scaleFactor
            source: "qrc:/quelm/img/quelm5.png"
        }
    }
}
