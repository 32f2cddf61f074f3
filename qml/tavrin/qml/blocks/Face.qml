import QtQuick 2.15

// Content of a popup that takes the place of other content.
Item {
    property bool shown: false

    anchors.fill: parent
    visible: shown
    opacity: scale
    scale: shown ? 1 : 0

    Behavior on scale { NumberAnimation { duration: 250 } }
}
