import QtQuick 2.15
import "qrc:/basic/qml/blocks" as Basic
import "../blocks"

// The large picture of the dish that a category spotlights.
Tile {
    id: root

    property QtObject good
    readonly property Traits traits: Traits { good: root.good }

    objectName: "banner"
    enabled: traits.isOffered

    Basic.CardPicture {
        id: picture

        anchors.fill: parent
        radius: Glass.radius
        source: root.traits.pictureOfSize()
    }

    Loader {
        anchors.fill: parent
        active: !root.traits.isOffered
        sourceComponent: OutOfStockOverlay {
            sourceItem: picture
            radius: picture.radius
            textFontSize: 24
            textBackgroundWidth: 0.6 * width
        }
    }
}
