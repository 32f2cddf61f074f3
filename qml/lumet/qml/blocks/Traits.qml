import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"

// What the cards show of a dish, a combo or an option, or of none.
GoodTraits {
    readonly property string name: good ? good.name : ""

    function priceText() {
        return "%1%2 %3".arg(showPricePrefix ? qsTr("from ") : "").arg(Rules.priceText(price)).arg(core.theme.currencyLabel)
    }

    function menuImageOf(item) {
        const medium = item ? item.mediaRoleInfoQml.Menu : null
        return medium && medium.type === MediaType.Image ? medium.id : ""
    }

    // Whichever size is chosen
    function menuPicture() {
        return good ? Style.mediaImage(menuImageOf(good) || good.defaultImageId) : ""
    }

    function pictureOfSize() {
        const size = good && good.scale ? good.scale.activeSize : null
        return good ? Style.mediaImage(menuImageOf(size) || menuImageOf(good) || good.imageId) : ""
    }
}
