import QtQuick 2.15
import QtQuick.Timeline 1.0
import "qrc:/components"
import "qrc:/components/base" as Base

// What moves in every morph between a closed card, at frame 0, and its opened page, at frame 100.
Base.TimelineItem {
    id: root

    // The `ExtendableCard`.
    property Item card: parent
    // "tile", "cartLine" or "image".
    property string closedShape: "tile"
    property color openedColor: Style.surface
    // A panel that fills the window has no corners to round.
    property real openedRadius: card.finishX > 0 ? 20 * Style.scaleFactor : 0
    // From when on the name shows on the opened page, if it comes from a line of the cart.
    property real cartNameFrame: 80

    readonly property Item page: card.page
    readonly property bool closing: card.isClosing
    // A closing runs backwards, so both start fast and settle slowly.
    readonly property int curve: closing ? Easing.InExpo : Easing.OutExpo
    // The name is wrapped anew between these frames, while it cannot be seen.
    readonly property real nameGoneFrame: closedShape === "cartLine" ? cartNameFrame : closing ? 80 : 10
    readonly property real nameBackFrame: closedShape === "cartLine" ? cartNameFrame : closing ? 90 : 15

    animationDuration: card.animationDuration
    enabled: false

    Tween { target: root.card; property: "opacity"; from: root.card.withFading ? 0 : 1; toFrame: 70 }
    Tween { target: root.card.dim; property: "opacity"; curve: root.curve }
    Tween { target: root.card.panel; property: "travel"; curve: root.curve }
    Tween { target: root.card.panel; property: "color"; from: Style.surfaceLow; to: root.openedColor; curve: root.curve }
    Tween { target: root.card.panel; property: "radius"; from: 20 * Style.scaleFactor; to: root.openedRadius; curve: root.curve }
    Tween { target: root.card.panel; property: "opacity"; from: root.closedShape === "image" ? 0 : 1; toFrame: 50 }
    Tween { target: root.card.cartLine; property: "opacity"; from: root.closedShape === "cartLine" ? 1 : 0; to: 0; toFrame: 20 }

    Tween { target: root.page.picture; property: "travel"; curve: root.curve }
    Tween { target: root.page.price; property: "travel"; curve: root.curve }
    Tween { target: root.page.price; property: "fade"; from: root.card.hasClosedTexts ? 1 : 0; fromFrame: root.closing ? 60 : 20 }
    Tween { target: root.page.name; property: "travel"; curve: root.curve }
    Tween { target: root.page; property: "isNameWide"; from: false; to: true; toFrame: root.nameBackFrame }

    KeyframeGroup {
        target: root.page.name
        property: "fade"

        Keyframe { frame: root.nameGoneFrame - 10; value: root.card.hasClosedTexts ? 1 : 0 }
        Keyframe { frame: root.nameGoneFrame; value: 0 }
        Keyframe { frame: root.nameBackFrame; value: 0 }
        Keyframe { frame: Math.min(100, root.nameBackFrame + 20); value: 1 }
    }

    Tween { target: root.page.backToMenu; property: "travel"; curve: root.curve }
    Tween { target: root.page.backToMenu; property: "fade"; fromFrame: root.closing ? 40 : 80 }
    Tween { target: root.page.info; property: "travel"; curve: root.curve }
    Tween { target: root.page.info; property: "fade"; fromFrame: root.closing ? 40 : 80 }
}
