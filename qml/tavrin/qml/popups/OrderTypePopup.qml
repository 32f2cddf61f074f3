import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../views"

TabbedPopup {
    id: root

    signal orderInClicked()
    signal orderOutClicked()

    width: 1012 * Style.tavrin.scaleFactor
    height: 1046 * Style.tavrin.scaleFactor
    radius: 35 * Style.tavrin.scaleFactor
    borderWidth: 0
    tab.color: "white"
    tab.radius: 50 * Style.tavrin.scaleFactor
    tab.outerRadius: 40 * Style.tavrin.scaleFactor

    OrderTypePanel {
        x: 7 * Style.tavrin.scaleFactor
        y: 9 * Style.tavrin.scaleFactor
        width: root.width - 2 * x
        height: root.height - 2 * y
        radius: root.radius
        onOrderInClicked: root.orderInClicked()
        onOrderOutClicked: root.orderOutClicked()
    }
}
