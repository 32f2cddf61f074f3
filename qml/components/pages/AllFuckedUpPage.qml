import QtQuick 2.15
import ".."
import "../base" as Base
import "impl"

// The guest has paid, and neither the order nor a receipt came of it.
Rectangle {
    implicitWidth: Style.calculatedWindowWidth
    implicitHeight: Style.calculatedWindowHeight
    color: Style.background

    PageText {
        anchors.bottom: rest.top
        anchors.bottomMargin: 30 * Style.scaleFactor
        text: qsTr("Payment was successful")
        color: Style.text
    }

    PageText {
        id: rest
        anchors.bottom: goodbye.top
        anchors.bottomMargin: 60 * Style.scaleFactor
        text: qsTr("But everything else was not")
        color: Style.text
        font { pixelSize: 56 * Style.fontScaleFactor; weight: Font.Medium }
    }

    PageText {
        id: goodbye
        anchors.verticalCenter: parent.verticalCenter
        text: qsTr("GOODBYE")
        color: Style.text
    }

    PageText {
        anchors.bottom: chevron.top
        text: qsTr("We're sorry")
        color: Style.text
    }

    Base.ColoredImage {
        id: chevron
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - 360 * Style.scaleFactor
        width: 200 * Style.scaleFactor
        height: 100 * Style.scaleFactor
        source: "qrc:/%1/img/chevron-down.svg".arg(theme)
    }
}
