import QtQuick 2.15
import kelvane.zet 1.0

// What a good costs, or what it costs at least.
PriceBlock {
    property QtObject product
    readonly property bool isLowest: settings.showPricePrefix && product instanceof Dish && product.priceChangable

    value: isLowest && product ? product.minPrice : product && product.price || 0
    prefixText: isLowest ? qsTr("from ") : ""
    prefixSize: fontSize
    prefixBold: true
}
