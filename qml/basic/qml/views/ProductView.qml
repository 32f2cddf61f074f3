import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"
import "../delegates"

// The goods of one category, or its child categories when it has some.
CardGrid {
    id: root

    property QtObject group
    readonly property bool isGroupType: !!group && group.childGroups.count > 0
    property alias productModel: shown
    // Every card counts as a dish.
    property bool flag: false

    signal dishClicked(var product, rect sourceRect, rect destRect, Item item)
    signal dishQuickAddClicked(var product, rect sourceRect, rect destRect, Item item)
    signal packageClicked(var product, rect sourceRect, rect destRect, Item item)
    signal groupClicked(var group, int index)
    signal updating()

    function updateData() {
        updating()
    }

    // Gifts are not the guest's to count.
    function basketLineOf(good) {
        if (!good || !settings.counterForDishInMenuAvailable)
            return null
        return storage.basket.toVarArray().find(line => line.sourceUuid === good.uuid && !line.addedRemotely) || null
    }

    function choose(cell, card, index, dishSignal) {
        const product = card.originalProduct
        const sourceRect = cardRect(cell)
        const destRect = reveal(cell, index)
        if (flag || product instanceof Dish)
            dishSignal(product, sourceRect, destRect, card)
        else if (product instanceof CppPackage)
            packageClicked(product, sourceRect, destRect, card)
        else
            groupClicked(product, index)
    }

    columns: 3
    cardAspectRatio: Style.productCardAspectRatio

    model: OfferedModel {
        id: shown
        source: !root.group ? null : root.group.childGroups.count > 0 ? root.group.childGroups : root.group.goods
    }

    delegate: CardCell {
        id: cell

        ProdCard {
            id: card

            function update() {
                createdProduct = root.basketLineOf(originalProduct)
            }

            anchors.fill: parent
            originalProduct: qtObject
            isGroupType: root.isGroupType
            onClicked: root.choose(cell, card, index, root.dishClicked)
            onQuickAddClicked: root.choose(cell, card, index, root.dishQuickAddClicked)
            onIncreaseClicked: product.increaseAmount()
            onDecreaseClicked: product.amount <= 1 ? product.remove() : product.decreaseAmount()

            Connections {
                target: root
                function onUpdating() { card.update() }
            }

            Component.onCompleted: update()
        }
    }
}
