import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// A failure that only a cashier can put right.
TavPage {
    property alias text: message.text

    Logo { y: 100 * Style.tavrin.scaleFactor }

    Base.ColoredImage {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 560 * Style.tavrin.scaleFactor
        width: 240 * Style.tavrin.scaleFactor
        height: width
        source: "qrc:/tavrin/img/warning.svg"
        color: Style.tavrin.error
    }

    Title {
        id: message
        x: 80 * Style.tavrin.scaleFactor
        y: 880 * Style.tavrin.scaleFactor
        width: parent.width - 2 * x
        size: 52
        lineHeight: 1.2
    }
}
