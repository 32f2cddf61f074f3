import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../delegates"

OfferDrawer {
    id: root

    property QtObject product
    // A combo's dish is changed itself. Of the menu's dish a copy is made first.
    property bool isFromPackage: false

    signal sizeClicked(var product, rect sourceRect, rect destRect, Item item)

    function openProduct(dish) {
        if (!isFromPackage && !storage.createGood(dish.sourceUuid))
            return
        product = isFromPackage ? dish : storage.activeGood
        open()
    }

    title: qsTr("Select dish size")
    bar.backButton.text: qsTr("Back")
    shelf.maxRows: 1
    onClosed: product = null

    shelf.model: ShownItemsModel {
        source: root.product && root.product.scale ? root.product.scale.productSizes : null
    }

    shelf.delegate: CardCell {
        id: cell

        ProductCard {
            id: card
            anchors.fill: parent
            imageSource: !product || !root.product ? ""
                       : Style.mediaImage(product.hasDefaultImage ? root.product.defaultImageId : product.imageId)
            selected: !!product && product.isSelected
            pricePlusFlag: root.isFromPackage
            nameSize: 20
            onClicked: {
                product.select()
                root.sizeClicked(root.product, root.cardRect(cell), root.cardRect(cell), card)
            }
        }
    }
}
