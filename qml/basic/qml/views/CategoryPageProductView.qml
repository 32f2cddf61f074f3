import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../delegates"

// The dishes of one cell of the promotion page, as a row.
Base.GridView {
    id: root

    // A content item with `dishes`.
    property QtObject originModel

    readonly property real cardHeight: height
    readonly property real cardWidth: Math.floor(cardHeight * Style.productCardAspectRatio)

    signal dishClicked(var product, rect sourceRect, rect destRect, Item item)

    flow: GridView.FlowTopToBottom
    horizontalSpacing: 16 * Style.scaleFactor
    verticalSpacing: 16 * Style.scaleFactor
    cellWidth: cardWidth + horizontalSpacing
    cellHeight: Math.max(1, cardHeight)
    interactive: contentWidth > width
    cacheBuffer: 0

    model: OfferedModel {
        source: root.originModel ? root.originModel.dishes : null
    }

    delegate: ProductCard {
        id: card
        width: root.cardWidth
        height: root.cardHeight
        nameSize: 20
        onClicked: {
            const sourceRect = Qt.rect(x - root.contentX, y, width, height)
            root.moveToIndex(index, GridView.Contain, root.cellWidth / 3)
            // The menu comes up behind the opened card, so the card leaves the screen when it closes.
            root.dishClicked(product, sourceRect, Qt.rect(-1.5 * width, y, width, height), card)
        }
    }
}
