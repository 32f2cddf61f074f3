import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// The glass under a keyboard. Its dozens of keys exist only while it is shown.
GlassPanel {
    default property alias keyboard: loader.sourceComponent
    // In design pixels
    property size box: Qt.size(980, 410)

    implicitWidth: box.width * Style.scaleFactor
    implicitHeight: box.height * Style.scaleFactor

    Loader {
        id: loader
        anchors.centerIn: parent
        active: parent.visible
    }
}
