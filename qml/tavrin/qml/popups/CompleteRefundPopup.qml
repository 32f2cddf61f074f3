import QtQuick 2.15
import "qrc:/components"
import "../blocks"

NoticePopup {
    signal next()

    anchors.verticalCenterOffset: -150 * Style.tavrin.scaleFactor
    width: 1000 * Style.tavrin.scaleFactor
    height: 340 * Style.tavrin.scaleFactor
    tab.text: qsTr("Close")
    onClosed: next()

    TavText {
        anchors.fill: parent
        anchors.margins: 40 * Style.tavrin.scaleFactor
        text: qsTr("Refund was successfully completed!")
        size: 37
    }
}
