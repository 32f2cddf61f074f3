import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "../blocks"

// What a line of the cart and the offered dish have in common: a rule, the picture, the name and a price.
T.AbstractButton {
    id: root

    property QtObject product
    readonly property alias picture: picture
    readonly property alias nameText: name
    readonly property alias price: price

    height: 240 * Style.tavrin.scaleFactor
    focusPolicy: Qt.NoFocus

    Rectangle {
        width: parent.width
        height: 2 * Style.tavrin.scaleFactor
        color: Style.tavrin.primary
    }

    MenuPicture {
        id: picture
        y: 20 * Style.tavrin.scaleFactor
        width: 286 * Style.tavrin.scaleFactor
        height: parent.height - 38 * Style.tavrin.scaleFactor
        imageId: root.product ? root.product.imageId : ""
    }

    NameText {
        id: name
        x: picture.width + 15 * Style.tavrin.scaleFactor
        y: picture.y
        width: parent.width - x - 193 * Style.tavrin.scaleFactor
        height: 33 * Style.tavrin.scaleFactor
        text: root.product ? root.product.name : ""
        size: 26
        horizontalAlignment: Text.AlignLeft
        wrapMode: Text.NoWrap
    }

    PriceBlock {
        id: price
        x: name.x
        y: picture.y + picture.height - height
        fontSize: 26
    }
}
