import QtQuick 2.15
import "../delegates"

// Offers the restaurant's promotional dish.
OfferDrawer {
    id: root

    readonly property bool isSufficient: !!storage.promoDish && storage.promoDish.isSufficient

    signal next()
    signal configureClicked(var product, rect sourceRect, rect destRect, Item item)

    title: qsTr("Maybe you will need")
    bar.backButton.text: qsTr("No, thanks")
    bar.nextButton.text: isSufficient ? qsTr("Add") : qsTr("Configure")
    shelf.model: visible && storage.promoDish ? 1 : 0

    onNextClicked: {
        const place = cardRect(Qt.point(0, 0))
        if (isSufficient)
            next()
        else if (storage.promoDish)
            configureClicked(storage.promoDish, place, place, bar.nextButton)
    }

    shelf.delegate: CardCell {
        ProductCard {
            anchors.fill: parent
            product: storage.promoDish
            enabled: false
        }
    }
}
