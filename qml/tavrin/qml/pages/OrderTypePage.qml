import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../views"

TavPage {
    id: root

    signal orderInClicked()
    signal orderOutClicked()

    HeaderLogo { id: header }

    Logo {
        id: logo
        y: header.height + 38 * Style.tavrin.scaleFactor
    }

    OrderTypePanel {
        anchors.horizontalCenter: parent.horizontalCenter
        y: logo.y + logo.height + 40 * Style.tavrin.scaleFactor
        width: 1000 * Style.tavrin.scaleFactor
        height: 1030 * Style.tavrin.scaleFactor
        radius: 64 * Style.tavrin.scaleFactor
        onOrderInClicked: root.orderInClicked()
        onOrderOutClicked: root.orderOutClicked()
    }

    LanguageChoice {
        anchors.bottom: parent.bottom
        width: parent.width
        height: parent.height * 0.19
    }
}
