import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/components/base/impl" as Impl
import "."

// The tab in a popup's top left corner.
Base.WaveButton {
    id: root

    property real leftTopRadius: Glass.radius
    property real rightTopRadius: 0
    property real leftBottomRadius: 0
    property real rightBottomRadius: Glass.radius

    objectName: "cornerButton"
    implicitWidth: 180 * Style.scaleFactor
    implicitHeight: 60 * Style.scaleFactor
    opacity: enabled ? 1 : 0.5
    palette.button: Style.lumet.cancelButtonHighOpacity
    palette.buttonText: Style.lumet.blurBackgroundOn
    font.pixelSize: 20 * Style.fontScaleFactor
    font.weight: Font.Medium

    background: Impl.RoundedShader {
        id: face

        readonly property alias waveItem: waves
        readonly property color color: root.palette.button

        radii: Qt.vector4d(root.leftTopRadius, root.rightTopRadius, root.rightBottomRadius, root.leftBottomRadius)
        // Each corner as if the tab were twice as high, so that it is as round as the frame that it lies in.
        painter: "uniform lowp vec4 color;
                  lowp vec4 paint(highp vec2 point) {
                      highp vec2 shift = vec2(0.0, size.y / 2.0);
                      highp vec2 box = vec2(size.x, size.y * 2.0);
                      return color * clamp(0.5 - max(outside(point - shift, box), outside(point + shift, box)), 0.0, 1.0);
                  }"

        Base.Shadow { radii: face.radii }

        Impl.WaveItem {
            id: waves
            anchors.fill: parent
            baseColor: face.color
            leftTopRadius: root.leftTopRadius
            rightTopRadius: root.rightTopRadius
            leftBottomRadius: root.leftBottomRadius
            rightBottomRadius: root.rightBottomRadius
        }
    }
}
