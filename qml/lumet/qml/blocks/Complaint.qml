import QtQuick 2.15
import "qrc:/components"
import "."

// What is wrong with an entry. It keeps its place while there is nothing wrong, so that the keys do not move.
Caption {
    property bool shown: false

    size: 20
    markup: true
    color: Glass.error
    opacity: shown ? 1 : 0

    Behavior on opacity {
        NumberAnimation { duration: 200 }
    }

    // Red alone is hard to read on grey glass.
    Rectangle {
        anchors.centerIn: parent
        z: -1
        width: parent.contentWidth + 40 * Style.scaleFactor
        height: parent.contentHeight + 16 * Style.scaleFactor
        radius: 20 * Style.scaleFactor
        color: "#F0FFFFFF"
    }
}
