import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// What all tiles have in common: the ground in one of the three designs, a square picture, and room for texts under it.
AbstractButton {
    id: root

    default property alias content: textArea.data
    property alias imageSource: picture.source
    property real radius: 20 * Style.scaleFactor
    property real pictureRadius: radius * 0.75
    property color color: Style.surfaceLow
    property color pictureColor: Style.surface
    property bool selected: false
    // Apart from `enabled`: a card that only takes no touches does not look sold out.
    property bool available: true
    property color coverColor: "#80000000"
    // 1 has no ground, 2 frames the picture, and in 3 the picture reaches the edges.
    property int design: settings.productCardType

    readonly property real pictureInset: design === 2 ? 8 * Style.scaleFactor : 0
    readonly property color textColor: !available && coverColor.hslLightness < 0.5 ? "white" : Style.surfaceOn
    readonly property color accentColor: core.theme.colorPalette.accent || Style.primary

    objectName: "good"
    enabled: available
    scale: pressed ? 0.95 : 1

    PressBehavior on scale {}

    Rectangle {
        anchors.fill: parent
        visible: root.design !== 1 || root.selected
        radius: root.radius
        color: root.color
        gradient: root.design === 1 ? selection : null

        Gradient {
            id: selection

            GradientStop { position: 0.5; color: root.color }
            // Thinned, so that the texts on it can still be read.
            GradientStop {
                position: 1
                color: Qt.tint(root.color, Qt.rgba(root.accentColor.r, root.accentColor.g, root.accentColor.b, 0.4))
            }
        }

        Base.CardShadow {
            visible: root.design !== 1
            radius: root.radius
            blur: (root.selected ? 20 : 10) * Style.scaleFactor
            color: root.selected ? root.accentColor : "#40000000"
        }
    }

    CardPicture {
        id: picture
        x: root.pictureInset
        y: root.pictureInset
        width: root.width - 2 * root.pictureInset
        height: width
        radius: root.pictureInset > 0 ? root.pictureRadius : root.radius
        color: root.design === 1 ? "transparent" : root.pictureColor
    }

    Rectangle {
        anchors.fill: parent
        visible: !root.available
        radius: root.radius
        color: root.coverColor
    }

    Item {
        id: textArea
        anchors.fill: parent
        anchors.margins: 8 * Style.scaleFactor
        anchors.topMargin: picture.y + picture.height + 4 * Style.scaleFactor
    }
}
