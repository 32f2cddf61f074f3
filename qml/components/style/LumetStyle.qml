import QtQuick 2.15

QtObject {
    required property QtObject base

    readonly property real productCardWidth: 260 * base.scaleFactor
    readonly property real productCardHeight: 350 * base.scaleFactor
    readonly property real productCardAspectRatio: productCardWidth / productCardHeight

    readonly property color cardBackground: base.paletteColor("cardBackground", "#9D9D9D")
    readonly property color cardText: base.paletteColor("cardText", "#FFFFFF")
    readonly property color cardProductText: base.paletteColor("cardProductText", "#FFFFFF")
    readonly property color modifierText: base.paletteColor("modifierText", "#FFFFFF")
    readonly property color modifierActiveText: base.paletteColor("modifierActiveText", "#FFFFFF")
    readonly property color sizeSelectorText: base.paletteColor("sizeSelectorText", "#FFFFFF")
    readonly property color modifierButtonText: base.paletteColor("modifierButtonText", "#FFFFFF")
    readonly property color blurBackgroundOn: base.paletteColor("blurBackgroundOn", "#FFFFFF")
    readonly property color backgroundColor: base.paletteColor("backgroundColor", "#ECECEC", "#4f4f4f")
    readonly property color textColor: base.paletteColor("textColor", "#4E4E4E", "#FFFFFF")
    readonly property color sizeSelectorBackground: base.paletteColor("sizeSelectorBackground", "#33000000")
    readonly property color sizeSelector: base.paletteColor("sizeSelector", "#00FFFFFF")
    readonly property color modifierButton: base.paletteColor("modifierButton", "#00FFFFFF")
    readonly property color modifierButtonActive: base.paletteColor("modifierButtonActive", "#FFFFFF")
    readonly property color modifierButtonTextActive: base.paletteColor("modifierButtonTextActive", "#000000")
    readonly property color acceptButton: base.paletteColor("acceptButton", "#308043")
    readonly property color cancelButton: base.paletteColor("cancelButton", "#D33B4A")
    readonly property color warnColor: base.paletteColor("warnColor", "#FBFF00")
    readonly property color skipButton: base.paletteColor("skipButton", "#9D9D9D")
    readonly property color blurBackground: base.paletteColor("blurBackground", "#804E4E4E", "#40949494")
    readonly property color blurBackgroundSub: base.paletteColor("blurBackgroundSub", "#A6000000", "#40000000")
    readonly property color animatedTextColor: base.paletteColor("animatedTextColor", "#FFFFFFFF")
    readonly property color animatedTextBackground: base.paletteColor("animatedTextBackground", "#33000000")
    readonly property color cartProductBackground: base.paletteColor("cartProductBackground", "#C0FFFFFF", "#404040")
    readonly property color cartProductButtonColor: base.paletteColor("cartProductButtonColor", "#FFFFFF", "#444444")
    readonly property color cartOrderTypeText: base.paletteColor("cartOrderTypeText", "#4E4E4E")
    readonly property color cartOrderTypeButton: base.paletteColor("cartOrderTypeButton", "#FFFFFF")
    readonly property color cartCouponButtonText: base.paletteColor("cartCouponButtonText", "#242424")
    readonly property color cartCouponButton: base.paletteColor("cartCouponButton", "#FFFFFF")
    readonly property color productViewGradient: base.paletteColor("productViewGradient", "#CC4E4E4E")
    readonly property color packageViewBackground: base.paletteColor("packageViewBackground", "#ECECEC", "#4E4E4E")
    readonly property color packageBackground: base.paletteColor("packageBackground", "#808080", "#33000000")

    readonly property color acceptButtonLowOpacity: faded(acceptButton, settings.flatStyle ? 1 : 0.5)
    readonly property color acceptButtonHighOpacity: faded(acceptButton, settings.flatStyle ? 1 : 0.8)
    readonly property color cancelButtonLowOpacity: faded(cancelButton, 0.5)
    readonly property color cancelButtonHighOpacity: faded(cancelButton, 0.8)
    readonly property color warnColorLowOpacity: faded(warnColor, 0.4)
    readonly property color warnColorHighOpacity: faded(warnColor, 0.7)
    readonly property color warnColorLowGreenLowOpacity: faded(warnColor, 0.4, 0.6)
    readonly property color warnColorLowGreenHighOpacity: faded(warnColor, 0.7, 0.6)
    readonly property color skipButtonLowOpacity: faded(skipButton, 0.5)
    readonly property color skipButtonHighOpacity: faded(skipButton, 0.8)

    function faded(color, alpha, green = 1) {
        return Qt.rgba(color.r, color.g * green, color.b, color.a * alpha)
    }
}
