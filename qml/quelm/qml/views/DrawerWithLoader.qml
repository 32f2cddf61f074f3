import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"

// Rises from the edge that is the bottom for the guest. It lies in the window's overlay, which is not turned with the
// theme, so it turns its page itself.
T.Drawer {
    id: root

    readonly property alias loader: loader
    // Of the screen's height, as the guest sees it
    property real share: 0.75

    parent: T.Overlay.overlay
    edge: [Qt.BottomEdge, Qt.LeftEdge, Qt.TopEdge, Qt.RightEdge][core.theme.rotation / 90 & 3]
    width: Style.windowWidth * (Style.isTurned ? share : 1)
    height: Style.windowHeight * (Style.isTurned ? 1 : share)
    modal: true
    closePolicy: T.Popup.NoAutoClose
    interactive: visible
    enter: Transition { NumberAnimation { duration: 400; easing.type: Easing.OutQuad } }
    exit: Transition { NumberAnimation { duration: 400; easing.type: Easing.OutQuad } }

    T.Overlay.modal: Rectangle { color: Qt.rgba(0, 0, 0, 0.7) }

    Loader {
        id: loader
        anchors.centerIn: parent
        width: Style.isTurned ? root.height : root.width
        height: Style.isTurned ? root.width : root.height
        rotation: core.theme.rotation
    }
}
