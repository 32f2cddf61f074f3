import QtQuick 2.15
import "qrc:/components/base" as Base
import ".."

// The dish's page leaves to the left in the first half, and the related goods come from the right in the second.
Base.TimelineItem {
    id: root

    property Item card: parent
    readonly property string closedShape: "tile"

    animationDuration: 400
    enabled: false

    Tween { target: root.card.page; property: "shift"; to: -root.card.page.horizontalPadding; toFrame: 50 }
    Tween { target: root.card.page; property: "opacity"; from: 1; to: 0; toFrame: 50 }
    Tween { target: root.card.relatedPane; property: "shift"; from: root.card.page.horizontalPadding; to: 0; fromFrame: 50 }
    Tween { target: root.card.relatedPane; property: "fade"; fromFrame: 50 }
}
