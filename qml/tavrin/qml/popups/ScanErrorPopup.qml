import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// Why a scanned code did not become a line of the basket.
NoticePopup {
    id: root

    function show(error) {
        state = ScanErrors.stateOf(error)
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
        text: ScanErrors.text(root.state)
        size: 32
        textFormat: Text.StyledText
    }
}
