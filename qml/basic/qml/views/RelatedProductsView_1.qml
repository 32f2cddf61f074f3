import QtQuick 2.15
import "qrc:/components"
import "../delegates"

RelatedPane {
    id: root

    readonly property bool isOneRow: grid.count <= grid.columns

    title: qsTr("With this dish they also take")
    skipText: qsTr("No, thanks")
    // A single row stands with its title in the middle of the room above the button.
    titleTop: isOneRow ? Math.max(0, height - grid.cellHeight - 260 * Style.scaleFactor) / 2 : 0

    CardGrid {
        id: grid
        anchors.horizontalCenter: parent.horizontalCenter
        width: (root.isOneRow ? count : columns) * cellWidth
        height: parent.height
        cellWidth: Math.max(1, Math.floor(root.width / columns))
        topMargin: 16 * Style.scaleFactor
        model: root.model

        delegate: CardCell {
            ProductCard {
                anchors.fill: parent
                onClicked: root.productClicked(product)
            }
        }
    }
}
