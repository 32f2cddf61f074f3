import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "../blocks"
import "../buttons"

Rectangle {
    id: root

    signal scanClicked()
    signal orderClicked()

    component StartButton: FlatButton {
        width: 800 * Style.scaleFactor
        height: 140 * Style.scaleFactor
        radius: height / 2
    }

    color: "white"
    clip: true

    Glow {
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -400 * Style.scaleFactor
        x: -400 * Style.scaleFactor
        width: 400 * Style.scaleFactor
        height: 1200 * Style.scaleFactor
        rotation: -60
    }

    Glow {
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -550 * Style.scaleFactor
        x: parent.width - width + 300 * Style.scaleFactor
        width: 500 * Style.scaleFactor
        height: 1800 * Style.scaleFactor
        rotation: 20
    }

    Logo {
        x: 100 * Style.scaleFactor
        y: 100 * Style.scaleFactor
        width: 450 * Style.scaleFactor
        height: 130 * Style.scaleFactor
    }

    Column {
        anchors.bottom: buttons.top
        anchors.bottomMargin: 200 * Style.scaleFactor
        x: 100 * Style.scaleFactor
        spacing: 32 * Style.scaleFactor

        BodyText { text: qsTr("Быстрый\nзаказ"); size: 140; font.bold: true; lineHeight: 0.85 }
        BodyText { text: qsTr("Отсканируйте и оплатите\nблюдо с витрины здесь"); size: 50 }
    }

    Column {
        id: buttons

        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: footer.top
        anchors.bottomMargin: 150 * Style.scaleFactor
        spacing: 50 * Style.scaleFactor

        StartButton {
            text: qsTr("Отсканировать и оплатить")
            onClicked: root.scanClicked()
        }

        StartButton {
            color: "black"
            text: qsTr("Заказать Том Ям с кухни")
            onClicked: root.orderClicked()
        }
    }

    RowLayout {
        id: footer

        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 120 * Style.scaleFactor
        spacing: 20 * Style.scaleFactor

        Item {
            implicitWidth: 100 * Style.scaleFactor
            implicitHeight: 60 * Style.scaleFactor
            clip: true

            Row {
                spacing: 4 * Style.scaleFactor

                Repeater {
                    model: 15

                    Rectangle {
                        readonly property int thickness: Math.random() < 0.4 ? 4 : 8

                        width: thickness * Style.scaleFactor
                        height: 60 * Style.scaleFactor
                        color: "black"
                    }
                }
            }
        }

        BodyText { text: qsTr("Для сканирования поднесите\nтовар к сканеру ниже"); font.weight: Font.DemiBold }
    }
}
