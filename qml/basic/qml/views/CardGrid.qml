import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// Columns of cards that scroll up and down. A delegate is a cell of `cellWidth` by `cellHeight` with its card inside.
Base.GridView {
    id: root

    // Width by height.
    property real cardAspectRatio: 5 / 7

    readonly property real cardWidth: Math.floor(cellWidth - horizontalSpacing)
    readonly property real cardHeight: Math.floor(cardWidth / cardAspectRatio)

    // Where the card of a cell lies in the view, now or at another scroll position.
    function cardRect(cell, position = contentY) {
        return Qt.rect(cell.x + horizontalSpacing / 2, cell.y - position, cardWidth, cardHeight)
    }

    // Scrolls the card into full view and tells where it will be.
    function reveal(cell, index) {
        return cardRect(cell, interactive ? moveToIndex(index, GridView.Contain, cellHeight / 3) : contentY)
    }

    function toDefaultState() {
        cancelFlick()
        contentY = originY - topMargin
    }

    columns: 4
    horizontalSpacing: 16 * Style.scaleFactor
    verticalSpacing: 16 * Style.scaleFactor
    cellWidth: Math.max(1, Math.floor(width / columns))
    cellHeight: Math.max(1, cardHeight + verticalSpacing)
    cacheBuffer: 0
    interactive: contentHeight + topMargin + bottomMargin > height
    currentIndex: -1
}
