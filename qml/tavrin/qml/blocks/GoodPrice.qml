import QtQuick 2.15
import "qrc:/components"

// What a good costs, or what it costs at least.
PriceBlock {
    property alias product: traits.good

    value: traits.price
    prefixText: traits.showPricePrefix ? qsTr("from ") : ""
    prefixSize: fontSize
    prefixBold: true

    GoodTraits { id: traits }
}
