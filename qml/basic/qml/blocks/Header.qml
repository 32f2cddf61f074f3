import QtQuick 2.15
import QtGraphicalEffects 1.15
import "qrc:/components"
import "qrc:/components/base" as Base

// The restaurant's picture across the top of a page.
Item {
    id: root

    readonly property real radius: 16 * Style.scaleFactor
    readonly property bool hasPicture: picture.source.toString() !== ""

    implicitHeight: 250 * Style.scaleFactor

    Base.CardShadow {
        visible: picture.visible
        radius: root.radius
        blur: 6 * Style.scaleFactor
        verticalOffset: 3 * Style.scaleFactor
        color: "#29000000"
    }

    Image {
        id: picture
        anchors.fill: parent
        visible: status === Image.Ready
        source: Style.themeImage("headerLogo.png")
        sourceSize: Qt.size(Style.calculatedWindowWidth, root.implicitHeight)
        fillMode: Image.PreserveAspectCrop
        autoTransform: true
        asynchronous: true
        layer.enabled: visible
        layer.effect: OpacityMask {
            maskSource: Base.RoundedRectangle {
                width: root.width
                height: root.height
                leftBottomRadius: root.radius
                rightBottomRadius: root.radius
            }
        }
    }
}
