import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"
import "../delegates"

// Proposes what goes with a dish, or with the whole basket.
ProposalPopup {
    id: root

    property QtObject model
    property string annotation
    property var closeHandler: null

    signal itemClicked(Item item, QtObject product)

    title: annotation || qsTr("Your choice goes perfectly with:")
    closeOnPressOutside: true
    onDeclined: close()
    onClosed: {
        const handler = closeHandler
        closeHandler = null
        annotation = ""
        if (handler)
            handler()
    }

    grid.maxRows: 2.4 // the next row shows that there is more
    grid.topMargin: 30 * Style.scaleFactor
    grid.bottomMargin: 30 * Style.scaleFactor
    grid.layer.enabled: visible && grid.interactive
    grid.layer.effect: EdgeFade {}
    grid.model: ShownItemsModel { source: root.visible ? root.model : null }
    grid.delegate: GoodCard {
        id: card

        required property var model

        good: model.qtObject
        onClicked: root.itemClicked(card, good)
    }
}
