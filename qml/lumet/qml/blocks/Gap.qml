import QtQuick 2.15
import "qrc:/components"

// Space in a column.
Item {
    // In design pixels
    property real size: 20

    width: 1
    height: size * Style.scaleFactor
}
