import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../delegates"

// The dishes of one group of a combo.
Item {
    id: root

    property QtObject group
    readonly property bool isDense: grid.model.length > 3

    signal productClicked(QtObject dish)
    signal quickAddClicked(QtObject dish)
    signal setupClicked(QtObject dish)

    onGroupChanged: grid.rewind()

    TavGrid {
        id: grid
        anchors.fill: parent
        anchors.topMargin: 40 * Style.tavrin.scaleFactor
        model: root.group ? root.group.dishes.toVarArray() : []
        columns: 4
        horizontalSpacing: 16 * Style.tavrin.scaleFactor
        verticalSpacing: 16 * Style.tavrin.scaleFactor

        delegate: ComboProductCard {
            width: (root.isDense ? 208 : 280) * Style.tavrin.scaleFactor
            height: (root.isDense ? 263 : 376) * Style.tavrin.scaleFactor
            spacing: (root.isDense ? 6 : 12) * Style.tavrin.scaleFactor
            product: entry
            nameText.rowSize: rowNameSize
            isActive: root.group !== null && root.group.activeDish === product
            onClicked: isActive ? root.setupClicked(product) : root.productClicked(product)
            onQuickAddClicked: root.quickAddClicked(product)
            onSetupClicked: root.setupClicked(product)
        }
    }

    Fade {
        width: parent.width
        height: 60 * Style.tavrin.scaleFactor
        visible: grid.isScrolled
        solid: 0.65
    }
}
