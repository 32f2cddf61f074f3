import QtQuick 2.15

// A dish that a combo offers, with what it costs on top.
ProductCard {
    property QtObject group

    selected: !!group && group.activeDish === product
    pricePlusFlag: true
    showPricePrefix: false
    price: product ? formatPrice(product.price > 0 ? product.price : product.localSum) : ""
    priceVisible: !!product && (product.price > 0 || product.localSum !== 0) && available
}
