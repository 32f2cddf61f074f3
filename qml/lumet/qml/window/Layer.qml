import QtQuick 2.15

Item {
    // What the popups within it blur. Without one, that of the layer around it holds.
    property Item backdropSource: null

    anchors.fill: parent
}
