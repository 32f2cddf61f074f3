import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../delegates"

ListView {
    id: root

    // A dish or one of its groups
    property QtObject owner

    height: 144 * Style.scaleFactor
    orientation: ListView.Horizontal
    spacing: 20 * Style.scaleFactor
    currentIndex: -1
    boundsBehavior: Flickable.StopAtBounds
    // The row runs on under the page's margins.
    displayMarginBeginning: 80 * Style.scaleFactor
    displayMarginEnd: 80 * Style.scaleFactor
    model: ShownItemsModel { source: root.owner && root.owner.modifiers || null }

    delegate: ModifierDelegate {
        model: qtObject
        onClicked: selected ? model.decreaseAmount() : model.increaseAmount()
    }
}
