import QtQuick 2.15
import "../blocks"

Dialogue {
    id: root

    property QtObject product: null

    function openProduct(product) {
        root.product = product
        open()
    }

    onClosed: product = null
    // Nothing is left to tell about a good that is gone.
    onProductChanged: if (!product) close()

    contentItem: Loader {
        active: root.product !== null

        sourceComponent: ProductInfoContent {
            product: root.product
            onCloseClicked: root.close()
        }
    }
}
