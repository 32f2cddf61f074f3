import QtQuick 2.15
import "qrc:/components"

// Lies behind the chosen picture and shows around it.
Item {
    Rectangle {
        anchors.fill: parent
        anchors.margins: -8 * Style.scaleFactor
        radius: 24 * Style.scaleFactor
        color: "lightgreen"
    }
}
