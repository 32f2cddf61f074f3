import QtQuick 2.15
import ".."

// A text in which markup has no effect, as it must be for whatever comes from the menu, the guest or the back office.
Text {
    textFormat: Text.PlainText
    color: Style.backgroundOn
    // Qt draws a text from small glyphs that it enlarges, and the curves of a large one turn out lumpy.
    renderType: font.pixelSize > 100 ? Text.NativeRendering : Text.QtRendering
}
