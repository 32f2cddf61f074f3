import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// Space in a column. It gives way when large pictures or long texts need the room.
Item {
    // In design pixels. Gaps without a size share what is left.
    property real size: 0

    Layout.fillHeight: true
    Layout.preferredHeight: size > 0 ? size * Style.scaleFactor : 1
    Layout.maximumHeight: size > 0 ? size * Style.scaleFactor : Number.POSITIVE_INFINITY
}
