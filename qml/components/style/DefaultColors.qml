import QtQuick 2.15

// The colours that hold where the theme's palette names none.
QtObject {
    readonly property color backgroundLight: "#FFFBFE"
    readonly property color backgroundOnLight: "#1C1B1F"
    readonly property color surfaceOnLight: "#1C1B1F"
    readonly property color surfaceLowestLight: "#FFFFFF"
    readonly property color surfaceLowLight: "#F7F2FA"
    readonly property color surfaceLight: "#F3EDF7"
    readonly property color surfaceHighLight: "#ECE6F0"
    readonly property color surfaceHighestLight: "#E6E0E9"
    readonly property color surfaceVariantLight: "#E7E0EC"
    readonly property color surfaceVariantOnLight: "#49454F"
    readonly property color primaryLight: "#6750A4"
    readonly property color primaryOnLight: "#FFFFFF"
    readonly property color primaryContainerLight: "#EADDFF"
    readonly property color primaryContainerOnLight: "#21005D"
    readonly property color secondaryLight: "#625B71"
    readonly property color secondaryOnLight: "#FFFFFF"
    readonly property color secondaryContainerLight: "#E8DEF8"
    readonly property color secondaryContainerOnLight: "#1D192B"
    readonly property color errorLight: "#B3261E"
    readonly property color errorOnLight: "#FFFFFF"
    readonly property color surfaceLow15Light: between(surfaceLowLight, surfaceLight)
    readonly property color surface25Light: between(surfaceLight, surfaceHighLight)

    readonly property color backgroundDark: "#121212"
    readonly property color backgroundOnDark: "#E6E1E5"
    readonly property color surfaceOnDark: "#E6E1E5"
    readonly property color surfaceLowestDark: "#0F0D13"
    readonly property color surfaceLowDark: "#1D1B20"
    readonly property color surfaceDark: "#211F26"
    readonly property color surfaceHighDark: "#2B2930"
    readonly property color surfaceHighestDark: "#36343B"
    readonly property color surfaceVarantDark: "#49454F"
    readonly property color surfaceVariantOnDark: "#CAC4D0"
    readonly property color primaryDark: "#cfbcff"
    readonly property color primaryOnDark: "#381e72"
    readonly property color primaryContainerDark: "#4F378B"
    readonly property color primaryContainerOnDark: "#EADDFF"
    readonly property color secondaryDark: "#CCC2DC"
    readonly property color secondaryOnDark: "#332D41"
    readonly property color secondaryContainerDark: "#4A4458"
    readonly property color secondaryContainerOnDark: "#E8DEF8"
    readonly property color errorDark: "#F2B8B5"
    readonly property color errorOnDark: "#601410"
    readonly property color surfaceLow15Dark: between(surfaceLowDark, surfaceDark)
    readonly property color surface25Dark: between(surfaceDark, surfaceHighDark)

    function between(base, tint) {
        return Qt.tint(base, Qt.rgba(tint.r, tint.g, tint.b, 0.5))
    }
}
