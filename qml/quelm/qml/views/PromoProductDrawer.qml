import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../blocks"
import "../buttons"
import "../delegates"

Base.Drawer {
    id: root

    signal back()
    signal next()

    padding: 0
    topPadding: 100 * Style.scaleFactor

    background: Base.RoundedRectangle {
        leftTopRadius: 16 * Style.scaleFactor
        rightTopRadius: leftTopRadius
    }

    contentItem: Column {
        Caption { text: qsTr("Не забудьте"); size: 68; font.weight: Font.DemiBold }
        Gap { size: 78 }

        DishDelegate {
            anchors.horizontalCenter: parent.horizontalCenter
            enabled: false
            model: storage.promoDish
        }

        Gap { size: 96 }

        ControlBlock {
            width: parent.width
            enabled: root.isOpen

            CancelButton {
                text: qsTr("Не хочу")
                onClicked: root.back()
            }

            CancelButton {
                width: 600 * Style.scaleFactor
                color: Look.accent
                text: qsTr("В корзину")
                onClicked: root.next()
            }
        }
    }
}
