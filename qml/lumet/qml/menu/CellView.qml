import QtQuick 2.15
import "qrc:/components"

// Lays out the tiles of one section. Only those between `shownFrom` and `shownTo` exist.
Item {
    id: root

    // Column, row, width and height in cells, and the type, of the first tiles
    property var cellRects: []
    readonly property int countOfMarked: cellRects.length
    property int columns: 3
    // Where the other tiles begin
    property point defaultCellPoint
    property int count: 0
    // Is given the role `cellIndex`.
    property alias delegate: tiles.delegate
    property real cellWidth: Style.lumet.productCardWidth
    property real cellHeight: Style.lumet.productCardHeight
    property real horizontalSpacing: 20 * Style.scaleFactor
    property real verticalSpacing: 20 * Style.scaleFactor
    property real shownFrom: 0
    property real shownTo: height

    readonly property real rowHeight: cellHeight + verticalSpacing
    readonly property int rows: {
        const placed = cellRects.slice(0, count).concat(count > 0 ? [getCellRect(count - 1)] : [])
        return Math.max(0, ...placed.map(cell => cell.y + cell.height))
    }
    readonly property int firstIndex: firstIndexOfRow(Math.floor(shownFrom / rowHeight))
    readonly property int endIndex: shownTo <= 0 ? 0
        : firstIndexOfRow(Math.max(Math.ceil(shownTo / rowHeight), defaultCellPoint.y))

    function getDefaultCellRect(index) {
        const place = index - countOfMarked
        return {
            x: defaultCellPoint.x + place % columns, y: defaultCellPoint.y + Math.floor(place / columns),
            width: 1, height: 1, type: 0
        }
    }

    function getCellRect(index) {
        return index < countOfMarked ? cellRects[index] : getDefaultCellRect(index)
    }

    function geometryOf(cell) {
        const columnWidth = cellWidth + horizontalSpacing
        return Qt.rect(cell.x * columnWidth, cell.y * rowHeight,
                       cell.width * columnWidth - horizontalSpacing, cell.height * rowHeight - verticalSpacing)
    }

    // The marked tiles come and go together.
    function firstIndexOfRow(row) {
        return row < defaultCellPoint.y ? 0 : Math.min(count, countOfMarked + (row - defaultCellPoint.y) * columns)
    }

    // The tiles that stay are left alone.
    function updateLayout() {
        const wanted = new Set()
        for (let index = firstIndex; index < endIndex; ++index)
            wanted.add(index)
        for (let i = cells.count - 1; i >= 0; --i) {
            if (!wanted.delete(cells.get(i).cellIndex))
                cells.remove(i)
        }
        wanted.forEach(cellIndex => cells.append({ cellIndex }))
    }

    implicitHeight: rows * rowHeight
    // Later, since after a jump one end changes before the other, with the whole section in between.
    onFirstIndexChanged: Qt.callLater(updateLayout)
    onEndIndexChanged: Qt.callLater(updateLayout)

    Repeater {
        id: tiles
        model: ListModel { id: cells }
    }
}
