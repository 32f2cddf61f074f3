import QtQuick 2.15
import "qrc:/components"

// The page's colour, running out towards the bottom or the right; with `reversed` the other way.
Rectangle {
    id: root

    property bool reversed: false
    property bool horizontal: false
    // The share that stays opaque
    property real solid: 0

    gradient: Gradient {
        orientation: root.horizontal ? Gradient.Horizontal : Gradient.Vertical

        GradientStop { position: root.reversed ? 1 - root.solid : root.solid; color: Style.tavrin.background }
        GradientStop { position: root.reversed ? 0 : 1; color: "#00ffffff" }
    }
}
