import QtQuick 2.15

QtObject {
    required property QtObject base

    readonly property real aspectRatio: base.aspectRatio
    readonly property real scaleFactor: base.scaleFactor
    readonly property real fontScaleFactor: base.fontScaleFactor
    readonly property real cartPreviewProductCardWidth: base.cartPreviewProductCardWidth
    readonly property real cartPreviewProductCardHeight: base.cartPreviewProductCardHeight
    readonly property real cartPreviewProductCardInfoHeight: base.cartPreviewProductCardInfoHeight
    readonly property real cartPreviewProductCardAspectRatio: base.cartPreviewProductCardAspectRatio
    readonly property color surfaceHighest: base.surfaceHighest
    readonly property color surfaceHigh: base.surfaceHigh
    readonly property color surfaceLowest: base.surfaceLowest
    readonly property color surface: base.surface
    readonly property color surface25: base.surface25
    readonly property color surfaceLow15: base.surfaceLow15
    readonly property string text: base.text
    readonly property string imagePath: base.imagePath
    readonly property int skipType: base.skipType
    readonly property int card: base.card
    readonly property int phoneNumber: base.phoneNumber
    readonly property int manual: base.manual

    readonly property real productCardWidth: 301 * scaleFactor
    readonly property real productCardHeight: 328 * scaleFactor
    readonly property real productCardAspectRatio: productCardWidth / productCardHeight

    readonly property color primary: "#f6bd2f"
    readonly property color primaryOn: "black"
    readonly property color background: "#ffffff"
    readonly property color backgroundOn: "#f6bd2f"
    readonly property color surfaceOn: "black"
    readonly property color surfaceLow: "#e8e8e8"
    readonly property color error: "#bc1818"
    readonly property color deepGray: "#565656"
    readonly property color midGray: "#797979"
    readonly property color lightGray: "#b2b2b2"
    readonly property color smokyWhite: "#f8f8f8"
}
