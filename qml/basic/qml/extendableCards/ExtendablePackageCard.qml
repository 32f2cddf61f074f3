import QtQuick 2.15

// What the two designs of the opened combo promise their host.
ExtendableCard {
    // The host lets the guest configure the dish, then calls `callback`: that of a setup with whether it was saved.
    // The callback returns the rectangle that the dish's picture belongs in.
    signal productClicked(var product, rect sourceRect, rect destRect, Item item, var callback)
    signal setupClicked(var product, rect sourceRect, rect destRect, Item item, var callback)

    readonly property QtObject groups: product ? product.groups : null

    function cleanUp(nextProduct) {
        product = nextProduct || null
        isSetupMode = false
    }
}
