import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// A round button of a `MorphPage`. It grows out of the closed card's corner.
MorphSlot {
    id: root

    property string buttonName
    property url iconSource

    signal clicked()

    z: 1
    width: 80 * Style.scaleFactor
    height: width
    closedCentre: parent.closedPoint(parent.card.isClosing ? centre : Qt.point(0, 0))
    closedScale: parent.card.isClosing ? parent.closedScale : 0

    RoundButton {
        objectName: root.buttonName
        anchors.fill: parent
        color: Style.surfaceHigh
        icon.source: root.iconSource
        icon.color: Style.primary
        onClicked: root.clicked()
    }
}
