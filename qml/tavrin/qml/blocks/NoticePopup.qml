import QtQuick 2.15
import "qrc:/components"

// The frame of the popups that take a text or tell an outcome.
TabbedPopup {
    radius: 24 * Style.tavrin.scaleFactor
    tab.radius: 32 * Style.tavrin.scaleFactor
    tab.outerRadius: radius
    tab.size: 25
    tab.sign: "qrc:/tavrin/img/popupClose.svg"
    tab.signSize: 17 * Style.tavrin.scaleFactor
}
