import QtQuick 2.15
import "qrc:/components"

// The two buttons at the foot of a page.
Row {
    id: root

    property alias backButton: backButton
    property alias nextButton: nextButton
    property real size: 32

    signal back()
    signal next()

    anchors.horizontalCenter: parent.horizontalCenter
    anchors.bottom: parent.bottom
    spacing: 40 * Style.tavrin.scaleFactor

    Pill {
        id: backButton
        objectName: "backButton"
        anchors.verticalCenter: parent.verticalCenter
        secondary: true
        size: root.size
        onClicked: root.back()
    }

    Pill {
        id: nextButton
        objectName: "nextButton"
        anchors.verticalCenter: parent.verticalCenter
        secondary: !enabled
        size: root.size
        onClicked: root.next()
    }
}
