import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../delegates"

// A category's title and its cards, in two columns. It is as high as all of them, but has cards only for the rows
// within the window of the list, and hands those on as the list moves.
Item {
    id: root

    property QtObject category
    // The part of the list that can be seen, counted from the top of this item
    property real windowTop: 0
    property real windowHeight: 0

    readonly property real gap: 32 * Style.tavrin.scaleFactor
    readonly property real cardWidth: Math.max(1, width / 2 - gap)
    // On a wide screen the cards grow in width only, or few would be seen at a time.
    readonly property real cardHeight: Math.min(cardWidth / Style.tavrin.productCardAspectRatio,
            360 * Style.tavrin.scaleFactor)
    readonly property real rowHeight: cardHeight + gap
    readonly property int rows: Math.ceil(goods.count / 2)
    readonly property bool isNear: width > gap * 4 && windowTop < height && windowTop + windowHeight > -rowHeight
    readonly property int keptRows: isNear ? Math.min(rows, Math.ceil(windowHeight / rowHeight) + 1) : 0
    readonly property int firstRow: Math.max(0,
            Math.min(rows - keptRows, Math.floor((windowTop - title.height) / rowHeight)))

    signal goodClicked(QtObject good)

    height: category && category.isEnabled ? title.height + Math.max(0, rows * rowHeight - gap) : 0
    visible: height > 0

    ShownItemsModel {
        id: goods

        property int revision: 0

        source: !root.category ? null
                : root.category.childGroups.isEmpty ? root.category.goods : root.category.childGroups
        onRowsInserted: ++revision
        onRowsRemoved: ++revision
        onModelReset: ++revision
    }

    MenuSectionDelegate {
        id: title
        x: root.gap / 2
        width: root.width - root.gap
        text: root.category ? root.category.name : ""
    }

    Repeater {
        model: root.keptRows * 2

        ProductCard {
            // The one row within reach whose number leaves this card's remainder
            readonly property int row: {
                const ahead = Math.floor(index / 2) - root.firstRow
                return root.firstRow + (ahead % root.keptRows + root.keptRows) % root.keptRows || 0
            }

            x: root.gap / 4 + index % 2 * root.width / 2
            y: title.height + row * root.rowHeight
            width: root.cardWidth
            height: root.cardHeight
            product: goods.revision, goods.get(row * 2 + index % 2)
            color: "#00ffffff" // the page is white already
            visible: product !== null
            onClicked: root.goodClicked(product)
        }
    }
}
