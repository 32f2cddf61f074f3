import QtQuick 2.15
import "qrc:/components"

// The dark glass between a popup and the screen behind it. The popup sizes and fades it, and takes the taps on it.
MateGlassRectangle {
    required property Item popup
    // What lies behind is known to the layer of the window that the popup stands in.
    property Item defaultSourceItem: {
        let layer = popup
        while (layer && !layer.backdropSource)
            layer = layer.parent
        return layer ? layer.backdropSource : null
    }

    sourceItem: popup.isOpen ? defaultSourceItem : null
    coversSource: !popup.moving
    color: Style.lumet.blurBackgroundSub
}
