import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/blocks" as Blocks
import "."

// A popup in a glass frame over the blurred screen.
Blocks.Popup {
    id: root

    readonly property alias frame: frame
    // What is blurred behind it, where that is not what its layer of the window says
    property Item backdropSource: null

    shadowEndOpacity: 1
    backgroundShadow: PopupBackground { popup: root }
    // It needs no blur of its own: the backdrop is blurred already.
    background: GlassPanel { id: frame }

    // Of two fingers, the one that is lifted first decides.
    onOpening: if (backgroundShadow.defaultSourceItem) Touches.drop(backgroundShadow.defaultSourceItem)
    onClosing: Touches.drop(contentItem)
}
