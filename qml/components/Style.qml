pragma Singleton
import QtQuick 2.15
import QtQuick.Window 2.15
import kelvane.zet 1.0
import "style"

// Sizes and colours of all themes. Screens are drawn on a canvas of 1080 x 1920 design pixels.
DefaultColors {
    id: root

    // How a guest identifies in the loyalty programme
    readonly property int skipType: 0
    readonly property int card: 1
    readonly property int phoneNumber: 2
    readonly property int manual: 4

    readonly property var screen: Qt.application.screens[0]
    readonly property real windowHeight: screen.height
    readonly property real windowWidth: screen.width
    readonly property bool isTurned: core.theme.rotation % 180 !== 0
    readonly property real calculatedWindowHeight: isTurned ? windowWidth : windowHeight
    readonly property real calculatedWindowWidth: isTurned ? windowHeight : windowWidth
    readonly property bool lanscape: calculatedWindowWidth < calculatedWindowHeight
    readonly property string language: "rus"
    readonly property real aspectRatio: settings.windowedMode ? windowHeight / windowWidth : windowWidth / windowHeight
    readonly property real fullScaleFactor: settings.windowedMode ? aspectRatio : core.theme.scaleFactor
    readonly property real fullFontScaleFactor: settings.windowedMode ? aspectRatio : core.theme.fontScaleFactor
    // The pages of tavrin and quelm do not scroll. On a screen wider than 9:16 they shrink to its height.
    readonly property bool shrinks: ["tavrin", "quelm"].includes(core.theme.layout)
                                    && calculatedWindowHeight * 9 < calculatedWindowWidth * 16
    readonly property real shrinking: shrinks ? Math.min(1, calculatedWindowHeight / 1920 / fullScaleFactor) : 1
    readonly property real scaleFactor: fullScaleFactor * shrinking
    readonly property real fontScaleFactor: fullFontScaleFactor * shrinking
    readonly property int borderWidthValue: Math.ceil(scaleFactor)
    readonly property string imagePath: "file://" + core.theme.imgPath + "/"
    readonly property string logoPath: imagePath + "logo.png"
    readonly property bool isBasic: core.theme.layout === "basic"
    readonly property bool isDarkTheme: false

    readonly property real productCardWidth: 232 * scaleFactor
    readonly property real productCardHeight: (settings.quickAddMode !== Settings.No ? 404 : 350) * scaleFactor
    readonly property real productCardAspectRatio: productCardWidth / productCardHeight
    readonly property real cartPreviewProductCardWidth: 232 * scaleFactor
    readonly property real cartPreviewProductCardHeight: 302 * scaleFactor
    readonly property real cartPreviewProductCardInfoHeight: 76 * scaleFactor
    readonly property real cartPreviewProductCardAspectRatio: cartPreviewProductCardWidth / cartPreviewProductCardHeight

    readonly property var colorPalette: core.theme.colorPalette
    readonly property color clr_transparent_black: "#C0000000"
    // The entry window sets the first two at each change of the theme.
    property color background: paletteColor("background", backgroundLight, backgroundDark)
    property color backgroundOn: paletteColor("backgroundOn", backgroundOnLight, backgroundOnDark)
    readonly property color surfaceOn: paletteColor("surfaceOn", surfaceOnLight, surfaceOnDark)
    readonly property color surfaceLowest: paletteColor("surfaceLowest", surfaceLowestLight, surfaceLowestDark)
    readonly property color surfaceLow: paletteColor("surfaceLow", surfaceLowLight, surfaceLowDark)
    readonly property color surface: paletteColor("surface", surfaceLight, surfaceDark)
    readonly property color surfaceHigh: paletteColor("surfaceHigh", surfaceHighLight, surfaceHighDark)
    readonly property color surfaceHighest: paletteColor("surfaceHighest", surfaceHighestLight, surfaceHighestDark)
    readonly property color surfaceVariant: paletteColor("surfaceVariant", surfaceVariantLight, surfaceVarantDark)
    readonly property color surfaceVariantOn: paletteColor("surfaceVariantOn", surfaceVariantOnLight, surfaceVariantOnDark)
    readonly property color primary: paletteColor("primary", primaryLight, primaryDark)
    readonly property color primaryOn: paletteColor("primaryOn", primaryOnLight, primaryOnDark)
    readonly property color primaryContainer: paletteColor("primaryContainer", primaryContainerLight, primaryContainerDark)
    readonly property color primaryContainerOn: paletteColor("primaryContainerOn", primaryContainerOnLight, primaryContainerOnDark)
    readonly property color secondary: paletteColor("secondary", secondaryLight, secondaryDark)
    readonly property color secondaryOn: paletteColor("secondaryOn", secondaryOnLight, secondaryOnDark)
    readonly property color secondaryContainer: paletteColor("secondaryContainer", secondaryContainerLight, secondaryContainerDark)
    readonly property color secondaryContainerOn: paletteColor("secondaryContainerOn", secondaryContainerOnLight, secondaryContainerOnDark)
    readonly property color error: paletteColor("error", errorLight, errorDark)
    readonly property color errorOn: paletteColor("errorOn", errorOnLight, errorOnDark)
    readonly property color surfaceLow15: colorPalette.surfaceLow15 || between(surfaceLow, surface)
    readonly property color surface25: colorPalette.surface25 || between(surface, surfaceHigh)

    // Colours of the older screens
    readonly property string secondaryTextColor: isBasic ? legacyColor("secondaryTextColor", "darkgray")
                                                         : legacyColor("text", "#404040")
    readonly property string scrollMenuColor: legacyColor("background", "white")
    readonly property string logoBackground: legacyColor(isBasic ? "background" : "logoBackground", "blue")
    readonly property string accent: legacyColor(isBasic ? "accent" : "dishCardTextColor", "green")
    readonly property string disabledButton: legacyColor("disabledButton", "gray")
    readonly property string elementBackground: legacyColor("elementBackground", "lightgreen")
    readonly property string dishCardTextColor: legacyColor(isBasic ? "text" : "dishCardTextColor", "white")
    readonly property string dishCardItemColor: legacyColor(isBasic ? "elementBackground" : "dishCardItemColor", "lightblue")
    readonly property string acceptButton: legacyColor("acceptButton", "red")
    readonly property string cancelButton: legacyColor("cancelButton", "blue")
    // A palette need not name it, and the pages that report a failed payment must be readable on a dark one too.
    readonly property string text: legacyColor("text", background.hslLightness < 0.5 ? backgroundOn : "black")
    readonly property string buttonText: legacyColor(isBasic ? "text" : "elementBackground", "white")
    readonly property string buttonsText: legacyColor("buttonsText", "white")
    readonly property string removeButton: legacyColor(isBasic ? "elementBackground" : "removeButton", "blue")
    readonly property string cartBackgroung: legacyColor(isBasic ? "background" : "cartBackground", "lightblue")
    readonly property string bottomPanel: legacyColor(isBasic ? "elementBackground" : "bottomPanel", "green")
    readonly property string fullPrice: legacyColor(isBasic ? "text" : "elementBackground", "white")
    readonly property string errorRefund: "#f79e1b"
    readonly property string errorRedeem: "#e3870f"
    readonly property string redeemAmount: "#856728"
    readonly property string payRedeemButton: "#9a0139"
    readonly property string payDisRedeemButton: "#ecd5dd"
    readonly property string numpadNumbers: "#e7f0f7"
    readonly property string numpadClear: "#729cc2"
    readonly property string goGreen: "#009688"

    readonly property LumetStyle lumet: LumetStyle { base: root }
    readonly property TavrinStyle tavrin: TavrinStyle { base: root }

    function returnIfTrue(val, def) {
        return val || def
    }

    function paletteColor(key, light, dark = light) {
        return returnIfTrue(colorPalette[key], isDarkTheme ? dark : light)
    }

    function legacyColor(key, fallback) {
        return returnIfTrue(colorPalette[key], fallback)
    }

    // The picture of that name in the theme's folder, when the restaurant has put one there.
    function themeImage(name, fallback = "") {
        return core.checkFileExists(imagePath + name) ? imagePath + name : fallback
    }

    function mediaImage(id) {
        return id ? "image://media/" + (MediaFiles.has(id) ? id : MediaFiles.substitute) : ""
    }

    function price(value) {
        return Rules.priceText(value) + " " + core.theme.currencyLabel
    }

    Component.onCompleted: {
        const rule = "=====================-"
        console.debug(LogCat.complog, rule)
        console.debug(LogCat.complog, "ROTATION:", core.theme.rotation)
        console.debug(LogCat.complog, "DPI:", screen.pixelDensity)
        console.debug(LogCat.complog, "HEIGHT:", windowHeight)
        console.debug(LogCat.complog, "WIDTH:", windowWidth)
        console.debug(LogCat.complog, "SCREEN HEIGHT:", calculatedWindowHeight)
        console.debug(LogCat.complog, "SCREEN WIDTH:", calculatedWindowWidth)
        console.debug(LogCat.complog, "SCALE FACTOR:", scaleFactor)
        console.debug(LogCat.complog, rule)
    }
}
