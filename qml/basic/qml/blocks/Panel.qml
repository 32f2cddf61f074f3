import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// The raised ground of a popup or a field.
Rectangle {
    id: root

    color: Style.surfaceLow
    radius: 20 * Style.scaleFactor

    Base.Shadow {
        radius: root.radius
    }
}
