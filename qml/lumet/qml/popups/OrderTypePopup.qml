import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../delegates"

Dialogue {
    id: root

    signal orderInClicked()
    signal orderOutClicked()
    signal cancel()

    frame.animate: true
    frame.animationDuration: 7000
    corner.text: qsTr("CANCEL")
    corner.palette.buttonText: "white"
    corner.font.weight: Font.Normal

    onCornerClicked: cancel()

    Gap { size: 115 }
    Heading { text: qsTr("How to collect an order?"); color: "white" }
    Gap { size: 120 }

    Row {
        spacing: 100 * Style.scaleFactor
        layoutDirection: settings.orderTypesDirectionLeftToRight ? Qt.LeftToRight : Qt.RightToLeft

        OrderTypeButton {
            type: OrderTypeButton.OrderIn
            enabled: settings.dineInEnabled
            onClicked: root.orderInClicked()
        }

        OrderTypeButton {
            type: OrderTypeButton.OrderOut
            enabled: settings.carryOutEnabled
            onClicked: root.orderOutClicked()
        }
    }

    Gap { size: 116 }
}
