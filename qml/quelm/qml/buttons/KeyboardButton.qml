import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."

FlatButton {
    id: root

    implicitWidth: 67.5 * Style.scaleFactor
    implicitHeight: 94 * Style.scaleFactor
    radius: 8 * Style.scaleFactor
    scale: down ? 0.9 : 1
    textColor: "black"
    textWeight: Font.Normal
    icon.width: 52 * Style.scaleFactor
    icon.height: 52 * Style.scaleFactor

    background: Rectangle {
        radius: root.radius
        color: root.down ? Look.pressed : "#F9F9F9"

        Base.Shadow {
            color: "#B7B7B7"
            blur: 2 * Style.scaleFactor
            verticalOffset: 3 * Style.scaleFactor
        }
    }

    Behavior on scale { NumberAnimation { duration: 150 } }
}
