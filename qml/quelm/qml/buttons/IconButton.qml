import QtQuick 2.15
import "qrc:/components"
import ".."

FlatButton {
    // In design pixels
    property real iconSize: 33

    color: down ? Qt.darker(Look.field, 1.05) : Look.field
    icon.width: iconSize * Style.scaleFactor
    icon.height: iconSize * Style.scaleFactor
    icon.color: Look.faint
    // With a mouse, or a touch screen that acts as one, the second of two quick taps comes only as this.
    onDoubleClicked: clicked()
}
