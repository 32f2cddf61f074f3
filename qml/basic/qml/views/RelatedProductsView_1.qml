import QtQuick 2.15
import "qrc:/components"
import "../delegates"

RelatedPane {
    id: root

    title: qsTr("With this dish they also take")
    skipText: qsTr("No, thanks")

    CardGrid {
        anchors.fill: parent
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
