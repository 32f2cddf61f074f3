import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"
import "../delegates"

// One list of the goods that go with a dish.
Item {
    id: root

    property QtObject list

    signal goodClicked(QtObject good)

    Title {
        id: question
        y: 10 * Style.tavrin.scaleFactor
        width: parent.width
        text: qsTr("Add to order?")
        color: "#141313"
    }

    Title {
        x: 40 * Style.tavrin.scaleFactor
        y: question.y + 60 * Style.tavrin.scaleFactor
        width: parent.width - 2 * x
        text: root.list ? root.list.name : ""
        color: Style.tavrin.primary
        maximumLineCount: 1
        elide: Text.ElideRight
    }

    GridView {
        id: grid

        readonly property real gap: 32 * Style.tavrin.scaleFactor

        x: 50 * Style.tavrin.scaleFactor
        y: 170 * Style.tavrin.scaleFactor
        width: parent.width - 2 * x
        height: 2 * cellHeight + (interactive ? 100 * Style.tavrin.scaleFactor : 0)
        cellWidth: Math.floor(width / 3)
        cellHeight: (cellWidth - gap) / Style.tavrin.productCardAspectRatio + gap
        clip: true
        interactive: count > 6
        bottomMargin: interactive ? 100 * Style.tavrin.scaleFactor : 0
        model: ShownItemsModel { source: root.list ? root.list.goods : null }

        delegate: Item {
            id: cell

            readonly property alias nameText: card.nameText

            width: grid.cellWidth
            height: grid.cellHeight

            ProductCardWithCounter {
                id: card
                anchors.fill: parent
                anchors.margins: grid.gap / 2
                product: model.qtObject || null
                imageId: product ? product.defaultImageId : ""
                fontSize: 20
                nameText.rowSize: Math.min(...Array.from(grid.contentItem.children,
                        other => other.nameText && other.y === cell.y ? other.nameText.fittingSize : Infinity))
                shadowEnabled: true
                price.visible: !selected
                counter.visible: selected && product !== null && !product.hasModifiers
                plusEnabled: product !== null && product.marked !== MarkingType.Permissive
                onClicked: if (!selected || plusEnabled) root.goodClicked(product)
                onPlusClicked: product.increaseAmount()
                onMinusClicked: amount > 1 ? product.decreaseAmount() : product.setAmountToZero()
            }
        }
    }

    ScrollMark {
        x: 28 * Style.tavrin.scaleFactor
        y: grid.y
        height: Math.min(759 * Style.tavrin.scaleFactor, grid.height)
        view: grid
        visible: grid.interactive
    }

    Fade {
        anchors.bottom: grid.bottom
        x: grid.x
        width: grid.width
        height: 100 * Style.tavrin.scaleFactor
        visible: grid.interactive
        reversed: true
    }
}
