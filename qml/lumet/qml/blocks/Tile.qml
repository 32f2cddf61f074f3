import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"

// A card that gives way under the finger.
T.AbstractButton {
    id: root

    property int pressDuration: 100
    property real pressedScale: 0.95

    objectName: "good"
    implicitWidth: Style.lumet.productCardWidth
    implicitHeight: Style.lumet.productCardHeight
    focusPolicy: Qt.NoFocus
    scale: pressed ? pressedScale : 1
    // A touch screen that acts as a mouse would lose the second of two quick taps.
    onDoubleClicked: clicked()

    Behavior on scale {
        NumberAnimation { duration: root.pressDuration }
    }
}
