import QtQuick 2.15

// Where a popup only wants to be acknowledged.
GlassButton {
    box: Qt.size(250, 80)
    fontSize: 25
}
