import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/components/base/impl" as Impl

// `palette.button` is the colour of the ripple only.
Base.WaveButton {
    id: root

    property color startColor: palette.button
    property color endColor: startColor
    property color borderColor: "transparent"
    property var borderGradient: null
    property real borderWidth: Style.borderWidthValue
    property int borderGradientAngle: 0
    property bool animate: false
    property int animationDuration: 5000

    horizontalPadding: 40

    background: RectangleImproved {
        readonly property alias waveItem: waves

        radius: root.radius
        color: root.startColor
        gradient: Qt.colorEqual(root.startColor, root.endColor) ? null : fill
        borderColor: root.borderColor
        borderGradient: root.borderGradient
        borderWidth: settings.flatStyle ? 0 : root.borderWidth
        borderGradientAngle: root.borderGradientAngle
        animate: root.animate
        animationDuration: root.animationDuration

        Gradient {
            id: fill

            GradientStop { position: 0; color: root.startColor }
            GradientStop { position: 1; color: root.endColor }
        }

        Base.Shadow { visible: root.shadowEnabled }

        Impl.WaveItem {
            id: waves
            anchors.fill: parent
            radius: root.radius
            baseColor: root.palette.button
        }
    }
}
