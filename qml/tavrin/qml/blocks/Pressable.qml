import QtQuick 2.15
import QtQuick.Templates 2.15 as T

// Whatever gives way a little under the finger.
T.AbstractButton {
    focusPolicy: Qt.NoFocus
    scale: pressed ? 0.95 : 1

    Behavior on scale { NumberAnimation { duration: 150; easing.type: Easing.OutQuad } }
}
