import QtQuick 2.15
import "qrc:/components"
import "../delegates"

// The lines of the basket. The promoted dish comes first: as an offer, or as the line that it has become.
Flickable {
    id: root

    readonly property QtObject promoDish: storage.promoDish && storage.promoDish.isEnabled && !storage.promoDish.hidden
                                          ? storage.promoDish : null
    readonly property QtObject promoLine: promoDish && storage.basket.count > 0
            && storage.basket.toVarArray().find(line => line && line.sourceUuid === promoDish.sourceUuid) || null

    signal removeClicked(QtObject product)
    signal setupClicked(QtObject product)
    signal promoDishClicked(QtObject product)

    clip: true
    contentHeight: column.height
    interactive: contentHeight > height

    Column {
        id: column
        width: root.width
        topPadding: 40 * Style.tavrin.scaleFactor
        bottomPadding: 40 * Style.tavrin.scaleFactor

        PromoDishDelegate {
            width: root.width
            visible: root.promoDish !== null && root.promoLine === null
            product: root.promoDish
            onAddClicked: root.promoDishClicked(product)
        }

        CartProductCard {
            width: root.width
            visible: product !== null
            product: root.promoLine
            onRemoveClicked: root.removeClicked(product)
            onSetupClicked: root.setupClicked(product)
        }

        Repeater {
            model: storage.basket

            CartProductCard {
                width: root.width
                visible: product !== root.promoLine
                product: model.qtObject || null
                onRemoveClicked: root.removeClicked(product)
                onSetupClicked: root.setupClicked(product)
            }
        }
    }
}
