import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// A coloured panel with a white title, and a picture on white in its lower part.
Rectangle {
    property alias title: title
    property alias source: picture.source

    radius: 32 * Style.tavrin.scaleFactor

    Title {
        id: title
        x: 47 * Style.tavrin.scaleFactor
        width: parent.width - 2 * x
        height: area.y
        color: "white"
        fontSizeMode: Text.Fit
        textFormat: Text.StyledText
    }

    Rectangle {
        id: area
        x: 5 * Style.tavrin.scaleFactor
        y: parent.height - height - x
        width: parent.width - 2 * x
        height: 765 * Style.tavrin.scaleFactor
        radius: parent.radius - x

        Picture {
            id: picture
            anchors.fill: parent
            anchors.margins: 53 * Style.tavrin.scaleFactor
        }
    }
}
