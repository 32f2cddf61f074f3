import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/basic/qml/blocks" as Basic
import "../blocks"

// The dish that the restaurant proposes in the cart.
Rectangle {
    id: root

    property QtObject product
    readonly property alias image: picture

    signal addClicked()

    objectName: "promoDish"
    implicitHeight: 200 * Style.scaleFactor
    radius: Glass.radius
    color: Style.lumet.cartProductBackground

    Traits {
        id: traits
        good: root.product
    }

    RowLayout {
        anchors.fill: parent
        anchors.margins: 20 * Style.scaleFactor
        spacing: 20 * Style.scaleFactor

        Basic.CardPicture {
            id: picture

            implicitWidth: 160 * Style.scaleFactor
            implicitHeight: implicitWidth
            radius: 20 * Style.scaleFactor
            source: root.product ? Style.mediaImage(root.product.imageId) : ""
        }

        Column {
            Layout.fillWidth: true
            spacing: 6 * Style.scaleFactor

            CartText {
                width: parent.width
                text: root.product ? root.product.name : ""
                size: 30
                font.weight: Font.Medium
                maximumLineCount: 2
            }

            CartText {
                width: parent.width
                text: root.product ? root.product.description : ""
                color: "#80000000"
                size: 14
                font.weight: Font.Medium
                lineHeightMode: Text.FixedHeight
                lineHeight: 17 * Style.fontScaleFactor
                maximumLineCount: 3
            }

            CartText {
                text: traits.priceText()
                size: 24
                font.weight: Font.Medium
            }
        }

        CartButton {
            implicitWidth: 200 * Style.scaleFactor
            implicitHeight: 60 * Style.scaleFactor
            scale: pressed ? 0.95 : 1
            text: qsTr("Add")
            onClicked: root.addClicked()
        }
    }
}
