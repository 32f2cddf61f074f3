import QtQuick 2.15

// The morph of a `SteppedPage`.
CardMorph {
    id: root

    readonly property real rowFrame: closing ? 0 : 40
    readonly property int rowCurve: closing ? curve : Easing.Linear

    Tween { target: root.page.details; property: "travel"; curve: root.curve }
    Tween { target: root.page.details; property: "fade"; fromFrame: 30; curve: root.rowCurve }
    Tween { target: root.page.steps; property: "travel"; curve: root.curve }
    Tween { target: root.page.steps; property: "fade"; fromFrame: root.closing ? 70 : 60 }
    Tween { target: root.page.block; property: "travel"; curve: root.curve }
    Tween { target: root.page.block; property: "fade"; fromFrame: root.closing ? 60 : 10; curve: root.curve }

    Tween { target: root.page.backSlot; property: "travel"; fromFrame: root.rowFrame; curve: root.rowCurve }
    Tween { target: root.page.backSlot; property: "fade"; fromFrame: 40; curve: root.rowCurve }
    Tween { target: root.page.priceSlot; property: "travel"; fromFrame: root.rowFrame; curve: root.rowCurve }
    Tween { target: root.page.priceSlot; property: "fade"; fromFrame: 40; curve: root.rowCurve }
    Tween { target: root.page.nextSlot; property: "travel"; fromFrame: root.rowFrame; curve: root.rowCurve }
    Tween { target: root.page.nextSlot; property: "fade"; fromFrame: 40; curve: root.rowCurve }
}
