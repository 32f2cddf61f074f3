import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// A picture with a name and a price, or with another short line in the price's place.
Tile {
    id: root

    enum SizeState { Normal, Small }

    required property url imageSource
    required property string name
    property string price
    property int sizeState: ProductCard2.Normal
    readonly property bool isSmall: sizeState === ProductCard2.Small
    property bool isOutOfStock: false
    readonly property alias image: face.image
    readonly property alias topBackground: face.topBackground
    property alias topBackgroundFullHeight: face.isFullBackground
    readonly property alias bottomBackground: face.bottomBackground
    property alias bottomBackgroundImage: face.bottomBackgroundImage

    implicitWidth: (isSmall ? 235 : 260) * Style.scaleFactor
    implicitHeight: (isSmall ? 320 : 350) * Style.scaleFactor
    padding: 8 * Style.scaleFactor
    enabled: !isOutOfStock

    background: Item {
        CardBackground {
            id: face

            anchors.fill: parent
            imageSource: root.imageSource
            topBackgroundHeight: root.implicitWidth
            bottomBackgroundHeight: (root.isSmall ? 200 : 220) * Style.scaleFactor
            bottomBackgroundColor: Style.lumet.cardBackground
            bottomBackgroundImage: "ProductCardBack.png"
        }

        Loader {
            anchors.fill: parent
            active: root.isOutOfStock
            sourceComponent: OutOfStockOverlay {
                sourceItem: face
                radius: face.radius
            }
        }
    }

    contentItem: CardTexts {
        name: root.name
        note: root.price
    }
}
