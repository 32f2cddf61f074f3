import QtQuick 2.15

// One stretch of a visit: its pages, its overlays and what it makes of the chart's events.
Item {
    required property PageStack stack

    anchors.fill: parent
}
