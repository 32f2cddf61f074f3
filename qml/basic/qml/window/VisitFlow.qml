import QtQuick 2.15
import "qrc:/components/base" as Base

// One stretch of a visit: its pages, its overlays and what it makes of the chart's events.
Item {
    required property Base.PageStack stack

    anchors.fill: parent
}
