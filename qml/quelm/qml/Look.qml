pragma Singleton
import QtQuick 2.15
import kelvane.zet 1.0

// The theme's colours are the chain's own, and do not follow the back office's palette.
QtObject {
    readonly property color accent: "#FF5700"
    readonly property color dark: "#222222"
    readonly property color error: "#FF001F"
    readonly property color hint: "#999999"
    readonly property color faint: "#BBBBBB"
    readonly property color field: "#F4F4F4"
    readonly property color pressed: "#F0F0F0"
    readonly property color shadow: "lightgrey"
    readonly property color editKey: "#666666"

    function price(value) {
        return Rules.priceText(value) + " " + core.theme.currencySymbol
    }
}
