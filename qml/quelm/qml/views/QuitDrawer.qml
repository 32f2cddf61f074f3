import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../blocks"
import "../buttons"

// Asks before an order is given up.
Base.Drawer {
    id: root

    signal confirmed()

    padding: 0
    topPadding: 100 * Style.scaleFactor
    closeOnPressOutside: true

    background: Base.RoundedRectangle {
        leftTopRadius: 16 * Style.scaleFactor
        rightTopRadius: leftTopRadius
    }

    contentItem: Column {
        Caption { text: qsTr("Отменить заказ?"); size: 68; font.weight: Font.DemiBold }
        Gap { size: 96 }

        ControlBlock {
            width: parent.width
            enabled: root.isOpen

            CancelButton {
                text: qsTr("Нет")
                onClicked: root.close()
            }

            CancelButton {
                width: 600 * Style.scaleFactor
                color: Look.accent
                text: qsTr("Да, отменить")
                onClicked: {
                    root.close()
                    root.confirmed()
                }
            }
        }
    }
}
