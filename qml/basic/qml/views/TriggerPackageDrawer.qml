import QtQuick 2.15
import kelvane.zet 1.0
import "../delegates"

// Offers the combos that a dish is part of.
OfferDrawer {
    id: root

    property QtObject product
    // The dish by itself is offered too, after the combos.
    property bool isIncludingProduct: false

    readonly property var offers: !product ? []
        : product.relatedPackages.toVarArray().filter(combo => combo.isEnabled).concat(isIncludingProduct ? [product] : [])

    signal dishClicked(var product, rect sourceRect, rect destRect, Item item)
    signal packageClicked(var product, rect sourceRect, rect destRect, Item item)

    function openProduct(dish, isIncludingProduct) {
        root.isIncludingProduct = !!isIncludingProduct
        product = dish
        open()
    }

    title: qsTr("Make combo")
    bar.backButton.text: qsTr("Back")
    shelf.model: offers.length
    onClosed: product = null

    shelf.delegate: CardCell {
        id: cell

        ProductCard {
            id: card
            anchors.fill: parent
            product: root.offers[index] || null
            selected: index === 0
            onClicked: {
                const report = product instanceof CppPackage ? root.packageClicked : root.dishClicked
                report(product, root.cardRect(cell), root.cardRect(cell), card)
            }
        }
    }
}
