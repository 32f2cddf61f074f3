import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// What is offered after a dish was added: the frame around the cards, which each design lays out itself.
Item {
    id: root

    default property alias content: area.data
    property QtObject model
    property alias title: title.text
    property alias titleTop: title.y
    property alias skipText: skip.text

    signal productClicked(var product)
    signal skipClicked()

    CardText {
        id: title
        width: parent.width
        size: 40
        font.weight: Font.Medium
    }

    Item {
        id: area
        anchors.top: title.bottom
        anchors.bottom: skip.top
        anchors.margins: 32 * Style.scaleFactor
        width: parent.width
        clip: true
    }

    FooterButton {
        id: skip
        objectName: "nextButton"
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        height: 80 * Style.scaleFactor
        primary: true
        onClicked: root.skipClicked()
    }
}
