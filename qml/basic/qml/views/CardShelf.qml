import QtQuick 2.15
import "qrc:/components"

// Up to two rows of cards that fill from top to bottom and scroll sideways. A few cards stand in the middle.
// A delegate is a `CardCell`.
GridView {
    id: root

    property real availableWidth
    property int maxRows: 2
    property int rows: count > 4 ? maxRows : 1
    property real horizontalSpacing: 20 * Style.scaleFactor
    // Half a fifth card shows that there are more.
    property bool peeks: count > 8
    property bool spans: count === 4 || count > 6

    readonly property real cardWidth: cellWidth - horizontalSpacing
    readonly property real cardHeight: Math.floor(cardWidth * 7 / 5)

    function cardRect(cell) {
        return Qt.rect(cell.x + horizontalSpacing / 2 - contentX, cell.y - contentY, cardWidth, cardHeight)
    }

    // Brings the next hidden card on that side half into view. `direction` is -1 or 1.
    function scrollByCard(direction) {
        const edge = (contentX - originX + (direction > 0 ? width : 0)) / cellWidth
        const goal = direction > 0 ? (Math.round(edge + 0.01) + 0.5) * cellWidth - width
                                   : (Math.round(edge - 0.01) - 0.5) * cellWidth
        scroll.stop()
        scroll.to = originX + Math.max(0, Math.min(goal, contentWidth - width))
        scroll.start()
    }

    width: spans ? availableWidth : Math.min(3, count) * cellWidth
    height: rows * cellHeight
    flow: GridView.FlowTopToBottom
    cellWidth: Math.max(1, Math.floor(peeks ? (availableWidth + horizontalSpacing / 2) / 4.5 : availableWidth / 4))
    cellHeight: Math.max(1, cardHeight + horizontalSpacing)
    interactive: contentWidth > width + 1
    cacheBuffer: 0
    currentIndex: -1
    onMovementStarted: scroll.stop()

    NumberAnimation {
        id: scroll
        target: root
        property: "contentX"
        duration: 500
        easing.type: Easing.OutExpo
    }
}
