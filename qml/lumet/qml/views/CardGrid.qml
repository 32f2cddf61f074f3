import QtQuick 2.15
import "qrc:/components"

// Cards in up to three columns, as wide and as high as they need, up to `maxRows`.
GridView {
    // How many rows are shown of more than two
    property real maxRows: 2
    readonly property real gap: 10 * Style.scaleFactor
    readonly property int rows: Math.ceil(count / 3)

    // The gap after the last column is made up for on the left.
    width: Math.max(1, Math.min(count, 3)) * cellWidth + gap
    height: (rows > 2 ? maxRows : rows) * cellHeight + topMargin + bottomMargin
    leftMargin: gap
    cellWidth: Style.lumet.productCardWidth + gap
    cellHeight: Style.lumet.productCardHeight + gap
    interactive: rows > 2
    clip: true
}
