import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"
import "../delegates"

// Offers the combos that contain a dish.
TabbedPopup {
    id: root

    property QtObject product
    property var entries: []
    property int markedIndex: 0

    signal dishClicked(QtObject product)
    signal packageClicked(QtObject product)

    function openProduct(product, isIncludingProduct) {
        root.product = product
        entries = product.relatedPackages.toVarArray().filter(combo => combo.isEnabled)
                .concat(isIncludingProduct ? [product] : [])
        markedIndex = 0
        grid.positionViewAtBeginning()
        open()
    }

    width: 980 * Style.tavrin.scaleFactor
    height: (entries.length > 4 ? 1100 : entries.length > 2 ? 1000 : 700) * Style.tavrin.scaleFactor

    Title {
        id: title
        y: 100 * Style.tavrin.scaleFactor
        width: parent.width
        height: 100 * Style.tavrin.scaleFactor
        text: qsTr("Make combo")
        color: "#141313"
    }

    GridView {
        id: grid
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.top: title.bottom
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 30 * Style.tavrin.scaleFactor
        width: Math.ceil(Math.min(2, count) * cellWidth)
        cellWidth: 325 * Style.tavrin.scaleFactor
        cellHeight: 300 * Style.tavrin.scaleFactor / Style.tavrin.productCardAspectRatio + 25 * Style.tavrin.scaleFactor
        clip: true
        interactive: count > 4
        bottomMargin: interactive ? 70 * Style.tavrin.scaleFactor : 0
        model: root.entries.length

        delegate: Item {
            width: grid.cellWidth
            height: grid.cellHeight

            ProductCard {
                anchors.centerIn: parent
                width: 300 * Style.tavrin.scaleFactor
                product: root.entries[index] || null
                enabled: product !== null && product.isEnabled
                borderWidth: 8 * Style.tavrin.scaleFactor
                borderColor: index === root.markedIndex ? Style.tavrin.backgroundOn : Style.tavrin.background
                onClicked: {
                    root.markedIndex = index
                    if (product instanceof CppPackage)
                        root.packageClicked(product)
                    else
                        root.dishClicked(product)
                }
            }
        }
    }

    ScrollMark {
        x: grid.x - 80 * Style.tavrin.scaleFactor
        y: grid.y
        height: 759 * Style.tavrin.scaleFactor
        view: grid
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
