import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../delegates"

// The goods that are recommended with the basket.
ListView {
    id: root

    property alias filterModel: goods.source

    signal relatedProductClicked(var product, rect sourceRect, rect destRect, Item item)

    orientation: ListView.Horizontal
    spacing: 10 * Style.scaleFactor
    interactive: contentWidth > width
    cacheBuffer: 0
    // The cards run on into the page's margins.
    displayMarginBeginning: 32 * Style.scaleFactor
    displayMarginEnd: displayMarginBeginning

    model: ShownItemsModel {
        id: goods
    }

    delegate: ProductCard {
        id: card
        width: height * 5 / 7
        height: root.height
        onClicked: {
            const place = Qt.rect(x - root.contentX, y, width, height)
            root.relatedProductClicked(product, place, place, card)
        }
    }
}
