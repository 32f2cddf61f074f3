import QtQuick 2.15

// A popup that is closed by the tab in its corner or a tap outside.
BlurPopup {
    id: root

    property alias tab: tab

    closeOnPressOutside: true

    CornerTab {
        id: tab
        z: 1
        radius: root.radius
        onClicked: root.close()
    }
}
