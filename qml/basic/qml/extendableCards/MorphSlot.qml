import QtQuick 2.15

// A place on an opened page. Its content keeps its layout and is only moved and scaled on the way from the closed card,
// so a morph wraps no text anew and loads no picture.
Item {
    id: root

    default property alias content: body.data
    // 0 on the closed card, 1 in its place.
    property real travel: 1
    property alias fade: body.opacity

    readonly property point centre: Qt.point(x + width / 2, y + height / 2)
    // Unless told otherwise, it shrinks with the page.
    property point closedCentre: parent.closedPoint(centre)
    property real closedScale: parent.closedScale
    property real closedYScale: closedScale

    Item {
        id: body
        x: (root.closedCentre.x - root.centre.x) * (1 - root.travel)
        y: (root.closedCentre.y - root.centre.y) * (1 - root.travel)
        width: root.width
        height: root.height
        visible: opacity > 0

        transform: Scale {
            origin.x: body.width / 2
            origin.y: body.height / 2
            xScale: root.closedScale + (1 - root.closedScale) * root.travel
            yScale: root.closedYScale + (1 - root.closedYScale) * root.travel
        }
    }
}
