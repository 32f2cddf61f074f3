import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../blocks"

// A failure that only a cashier can put right.
Rectangle {
    property alias text: message.text

    color: "white"

    Logo {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 175 * Style.scaleFactor
        width: 353 * Style.scaleFactor
        height: 107 * Style.scaleFactor
        horizontalAlignment: Image.AlignHCenter
    }

    Base.ColoredImage {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 560 * Style.scaleFactor
        width: 240 * Style.scaleFactor
        height: width
        source: "qrc:/quelm/img/warning.svg"
        color: Look.accent
    }

    Column {
        x: 80 * Style.scaleFactor
        y: 880 * Style.scaleFactor
        width: parent.width - 2 * x

        Caption { id: message; size: 54; font.weight: Font.DemiBold }
    }
}
