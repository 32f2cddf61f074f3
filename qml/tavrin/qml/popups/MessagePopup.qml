import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// Why a scanned code did not become a line of the basket, or why the basket has lost some.
NoticePopup {
    id: root

    property string message

    function show(error) {
        message = ""
        state = ScanErrors.stateOf(error)
        open()
    }

    function tell(text) {
        message = text
        open()
    }

    width: 900 * Style.tavrin.scaleFactor
    height: Math.max(340 * Style.tavrin.scaleFactor, reason.height + 200 * Style.tavrin.scaleFactor)
    tab.text: qsTr("Close")

    TavText {
        id: reason
        anchors.centerIn: parent
        anchors.verticalCenterOffset: 20 * Style.tavrin.scaleFactor
        width: parent.width - 120 * Style.tavrin.scaleFactor
        text: root.message || ScanErrors.text(root.state)
        size: 32
        textFormat: root.message ? Text.PlainText : Text.StyledText
    }
}
