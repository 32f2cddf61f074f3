import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../blocks"

// A dish, a combo or a category in the menu.
Card {
    id: root

    property QtObject product
    readonly property bool isGood: product !== null && !(product instanceof GoodsGroup)

    objectName: "good"
    height: width / Style.tavrin.productCardAspectRatio
    shadowEnabled: true

    MenuPicture {
        id: picture
        y: 10 * Style.tavrin.scaleFactor
        width: parent.width
        height: 200 * Style.tavrin.scaleFactor
        imageId: root.product ? root.product.defaultImageId : ""

        Base.TagItem {
            anchors.fill: parent
            fontFamily: Fonts.title
            tagModel: root.product && root.product.tags || null
            iconModel: root.product && root.product.icons || null
        }
    }

    NameText {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.top: picture.bottom
        anchors.topMargin: 12 * Style.tavrin.scaleFactor
        anchors.bottom: price.top
        width: Math.min(240 * Style.tavrin.scaleFactor, parent.width)
        text: root.product ? root.product.name : ""
        maximumLineCount: 3
        lineHeight: 0.85
        verticalAlignment: Text.AlignTop
    }

    GoodPrice {
        id: price
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 12 * Style.tavrin.scaleFactor + root.borderWidth
        width: parent.width
        height: 22 * Style.tavrin.scaleFactor
        visible: root.isGood && root.enabled
        product: root.product
        fontSize: 22
    }

    StockCover {}
}
