import QtQuick 2.15
import "qrc:/components"

// A large complaint that jumps at the guest. It keeps its place while it is not shown.
Caption {
    id: root

    property bool shown: false

    size: 60
    color: Style.error
    opacity: shown ? 1 : 0
    onShownChanged: if (shown) pop.restart()

    Behavior on opacity {
        NumberAnimation { duration: 200 }
    }

    SequentialAnimation {
        id: pop

        NumberAnimation { target: root; property: "scale"; to: 1.3; duration: 200; easing.type: Easing.InOutQuad }
        NumberAnimation { target: root; property: "scale"; to: 1; duration: 200; easing.type: Easing.InOutQuad }
    }
}
