import QtQuick 2.15
import "qrc:/components"

// The frame around a dish or a combo, with its "Cancel" tab and its info button.
Rectangle {
    id: root

    property alias tab: tab

    signal cancelClicked()
    signal infoClicked()

    radius: 50 * Style.tavrin.scaleFactor
    color: "transparent"
    border.color: Style.tavrin.surfaceLow

    CornerTab {
        id: tab
        onClicked: root.cancelClicked()
    }

    InfoButton {
        x: 50 * Style.tavrin.scaleFactor
        y: tab.height
        borderWidth: 2 * Style.tavrin.scaleFactor
        onClicked: root.infoClicked()
    }
}
