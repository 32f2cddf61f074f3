import QtQuick 2.15
import "qrc:/components"

// Drawn around the chosen picture.
Item {
    Rectangle {
        anchors.fill: parent
        anchors.margins: -8 * Style.scaleFactor
        radius: 24 * Style.scaleFactor
        color: "transparent"
        border.width: 8 * Style.scaleFactor
        border.color: "lightgreen"
    }
}
