import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Window 2.15 as Quick

// Shown instead of the kiosk when that could not start. There are no settings then, and so no Style.
ApplicationWindow {
    width: Quick.Screen.width
    height: Quick.Screen.height
    visible: true
    visibility: Quick.Window.FullScreen
    title: qsTranslate("Window", "Self-service kiosk")

    Text {
        anchors.fill: parent
        text: qsTr("FATAL ERROR")
        color: "black"
        font.pixelSize: 72
        fontSizeMode: Text.Fit
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
}
