import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// Greys a card and says why.
Item {
    id: root

    property Item sourceItem: null
    property real radius: 0
    // In design pixels
    property real textFontSize: 16
    property real textBackgroundWidth: 0.85 * width

    ShaderEffectSource {
        id: copy
        sourceItem: root.sourceItem
        hideSource: true
        live: root.visible
    }

    ShaderEffect {
        readonly property Item source: copy

        anchors.fill: parent
        fragmentShader: "
            varying highp vec2 qt_TexCoord0;
            uniform lowp float qt_Opacity;
            uniform sampler2D source;
            void main() {
                lowp vec4 color = texture2D(source, qt_TexCoord0);
                gl_FragColor = vec4(vec3((color.r + color.g + color.b) / 3.0), color.a) * qt_Opacity;
            }"
    }

    Rectangle {
        anchors.fill: parent
        radius: root.radius
        opacity: 0.4
        gradient: Gradient {
            GradientStop { position: 0.15; color: "#00D8D8D8" }
            GradientStop { position: 0.4; color: "#D8D8D8" }
        }
    }

    Rectangle {
        anchors.centerIn: parent
        width: root.textBackgroundWidth
        height: label.height
        radius: height / 2
        color: "white"

        CardLabel {
            id: label

            padding: 10 * Style.scaleFactor
            text: qsTr("Out of stock")
            color: "black"
            size: root.textFontSize
            leading: 1.2 * size
            font.weight: Font.Normal
            wrapMode: Text.WrapAnywhere
        }
    }
}
