import QtQuick 2.15
import "qrc:/components"

// Lies over a card that is disabled.
Rectangle {
    id: root

    property int weight: Font.Medium

    anchors.fill: parent
    visible: !enabled
    radius: parent.radius
    color: "#80000000"

    TavText {
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 12 * Style.tavrin.scaleFactor
        width: parent.width
        text: qsTr("Out of stock")
        size: 22
        font.weight: root.weight
    }
}
