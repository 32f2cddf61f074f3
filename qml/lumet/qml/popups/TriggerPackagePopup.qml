import QtQuick 2.15
import "../blocks"
import "../delegates"

// Proposes the combos of a dish before the dish is opened, or in the place of one that is in the basket.
ProposalPopup {
    id: root

    property Item productItem
    property QtObject product
    property bool isBasketUpgrade: false

    signal itemClicked(Item item, QtObject product)
    signal skip()

    title: qsTr("Upgrade to a combo for more!")
    titleColor: "white"
    onDeclined: skip()
    // The back office may take the line away while the offer stands.
    onProductChanged: if (!product) close()
    onClosed: {
        productItem = null
        product = null
        isBasketUpgrade = false
    }

    grid.maxRows: 2.5
    grid.model: combos.list
    grid.delegate: GoodCard {
        id: card

        required property var model

        good: model.modelData
        onClicked: root.itemClicked(card, good)
    }

    RelatedCombos {
        id: combos

        dish: root.product
        isUpgrade: root.isBasketUpgrade
    }
}
