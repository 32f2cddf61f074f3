import QtQuick 2.15
import "qrc:/components"

Item {
    // In design pixels
    property real size

    width: 1
    height: size * Style.scaleFactor
}
