import QtQuick 2.15
import "qrc:/components"
import "qrc:/basic/qml/blocks" as Basic
import "../blocks"

// A picture that rises out of a glass panel.
Item {
    id: root

    required property url imageSource
    readonly property alias image: picture
    // Not the item's own, which a card that is out of stock would hand down.
    property bool enabled: true
    property real topBackgroundHeight: 260 * Style.scaleFactor
    property real bottomBackgroundHeight: 220 * Style.scaleFactor
    property color topBackgroundColor: "transparent"
    property color bottomBackgroundColor: "transparent"
    // The name of a file in the theme's folder
    property string bottomBackgroundImage
    property real radius: Glass.radius
    property bool isImageUnderground: false
    property bool isFullBackground: Qt.colorEqual(topBackgroundColor, bottomBackgroundColor)
    readonly property alias topBackground: topArea
    readonly property alias bottomBackground: panel

    implicitWidth: Style.lumet.productCardWidth
    implicitHeight: Style.lumet.productCardHeight

    RectangleImproved {
        id: panel

        readonly property string stub: "qrc:/lumet/product_view_stubs/cardBottomBackground.png"

        anchors.bottom: parent.bottom
        z: root.isImageUnderground ? 1 : 0
        width: root.width
        height: root.bottomBackgroundHeight
        visible: root.enabled
        radius: root.radius
        color: root.bottomBackgroundColor
        borderGradient: Glass.glint
        borderGradientAngle: -30
        borderWidth: Style.borderWidthValue

        RoundedImage {
            anchors.fill: parent
            anchors.margins: panel.border.width
            radius: panel.radius
            source: root.bottomBackgroundImage ? Style.themeImage(root.bottomBackgroundImage, panel.stub) : panel.stub
        }
    }

    Rectangle {
        id: topArea

        width: root.width
        height: root.isFullBackground ? root.height : root.topBackgroundHeight
        radius: root.radius
        color: root.topBackgroundColor

        // Scaled, so that it is decoded once however the card changes.
        Basic.CardPicture {
            id: picture

            anchors.horizontalCenter: parent.horizontalCenter
            anchors.alignWhenCentered: false
            width: 235 * Style.scaleFactor
            height: width
            transformOrigin: Item.Top
            scale: root.topBackgroundHeight / height
            radius: root.radius
            source: root.imageSource
        }
    }
}
