pragma Singleton
import QtQml 2.15

// The four families of the theme. We cannot ship them, so each has a free one with Cyrillic letters that stands in
// wherever the restaurant has not installed it.
QtObject {
    readonly property var installed: Qt.fontFamilies()

    // Titles and the currency sign
    readonly property string title: family("Tavrin-Shadow", "Comfortaa")
    readonly property string body: family("Cera Pro", "Manrope")
    // Prices, the order number and the countdown
    readonly property string digits: family("COCOGOOSE", "Roboto")
    readonly property bool hasOwnDigits: digits === "COCOGOOSE"
    readonly property string section: family("Montserrat", "Manrope")

    function family(name, substitute) {
        return installed.includes(name) ? name : substitute
    }
}
