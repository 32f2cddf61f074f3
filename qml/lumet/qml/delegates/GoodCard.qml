import QtQuick 2.15
import "../blocks"

// The card of a dish or a combo.
ProductCard2 {
    id: root

    property QtObject good
    readonly property Traits traits: Traits { good: root.good }

    imageSource: traits.menuPicture()
    name: traits.name
    price: traits.priceText()
    isOutOfStock: !traits.isOffered
}
