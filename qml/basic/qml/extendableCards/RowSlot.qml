import QtQuick 2.15
import "qrc:/components"

// A place in the bottom row of a `SteppedPage`. While the card opens it slides in from below and from its side:
// `direction` is -1 on the left, 0 in the middle and 1 on the right.
MorphSlot {
    property int direction: 0

    x: (parent.width - width) / 2 + direction * (parent.contentWidth - width) / 2
    y: parent.height - parent.bottomPadding - height
    width: 200 * Style.scaleFactor
    height: 80 * Style.scaleFactor
    visible: parent.showsControls
    closedCentre: parent.card.isClosing ? parent.closedPoint(centre)
                                        : Qt.point(centre.x + direction * 100 * Style.scaleFactor, centre.y + 60 * Style.scaleFactor)
    closedScale: parent.card.isClosing ? parent.closedScale : 1
}
