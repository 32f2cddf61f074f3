import QtQuick 2.15
import "qrc:/components/base" as Base
import "../blocks"

// The way between a card (0) and the page of its good (1).
Base.Progress {
    property rect sourceRect
    property rect destRect
    property rect sourceImageRect
    property rect destImageRect
    // The way leads from the card straight into the cart, and shows no page.
    property bool isQuickAdd: false

    readonly property rect pageRect: between(sourceRect, destRect)
    readonly property rect imageRect: between(sourceImageRect, destImageRect)
    readonly property real contentOpacity: isQuickAdd ? 0 : Math.max(0, 4 * value - 3)
    readonly property real backgroundAlpha: isQuickAdd ? 0 : Math.min(1, 1.5 * value)
    readonly property real backgroundRadius: Glass.radius * (isQuickAdd ? 1 : 1 - value)

    function between(start, end) {
        const part = name => start[name] + (end[name] - start[name]) * value
        return Qt.rect(part("x"), part("y"), part("width"), part("height"))
    }

    forwardDuration: 400
    backDuration: 300
    easing.type: Easing.OutQuad
}
