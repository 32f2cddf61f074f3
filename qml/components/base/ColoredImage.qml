import QtQuick 2.15
import ".."

// A picture, fitted into the item and drawn all in one colour.
Item {
    id: root

    property url source
    property color color: Style.backgroundOn
    property real baseWidth: original.implicitWidth
    property real baseHeight: original.implicitHeight
    readonly property alias status: original.status

    implicitWidth: baseWidth * Style.scaleFactor
    implicitHeight: baseHeight * Style.scaleFactor

    Image {
        id: original
        visible: false
        source: root.source
    }

    ShaderEffect {
        id: tinted

        readonly property color color: root.color
        readonly property real factor: original.status === Image.Ready
            ? Math.min(root.width / original.implicitWidth, root.height / original.implicitHeight) : 0
        // Drawn at the shown size, in steps, to stay sharp.
        readonly property Image picture: Image {
            source: tinted.width > 0 ? root.source : ""
            sourceSize.width: Math.ceil(tinted.width / 8) * 8
        }

        anchors.centerIn: parent
        width: original.implicitWidth * factor
        height: original.implicitHeight * factor
        visible: picture.status === Image.Ready
        fragmentShader: "
            varying highp vec2 qt_TexCoord0;
            uniform lowp float qt_Opacity;
            uniform lowp vec4 color;
            uniform sampler2D picture;
            void main() { gl_FragColor = color * texture2D(picture, qt_TexCoord0).a * qt_Opacity; }"
    }
}
