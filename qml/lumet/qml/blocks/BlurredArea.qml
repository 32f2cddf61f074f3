import QtQuick 2.15
import "qrc:/components/base/impl" as Impl

// A part of an item, blurred and tinted. It is copied and blurred at a fraction of its size, and only the last step
// draws every pixel.
Impl.RoundedShader {
    id: root

    property alias sourceItem: copy.sourceItem
    property alias sourceRect: copy.sourceRect
    property alias hideSource: copy.hideSource
    property alias maskGradient: fade.gradient
    property real blurRadius
    property color tint

    readonly property real shrink: Math.max(1, blurRadius / 10)
    readonly property size small: Qt.size(Math.ceil(width / shrink), Math.ceil(height / shrink))
    readonly property Item blurred: downCopy
    readonly property Item mask: fadeCopy

    component Pass: ShaderEffect {
        property Item source
        property point stride

        visible: false
        fragmentShader: "
            varying highp vec2 qt_TexCoord0;
            uniform lowp float qt_Opacity;
            uniform sampler2D source;
            uniform highp vec2 stride;
            void main() {
                highp vec4 sum = vec4(0.0);
                highp float weights = 0.0;
                for (int i = -5; i <= 5; ++i) {
                    highp float weight = exp(-float(i * i) / 12.0);
                    sum += weight * texture2D(source, qt_TexCoord0 + float(i) * stride);
                    weights += weight;
                }
                gl_FragColor = sum / weights * qt_Opacity;
            }"
    }

    painter: "uniform sampler2D blurred;
              uniform sampler2D mask;
              uniform lowp vec4 tint;
              lowp vec4 paint(highp vec2 point) {
                  lowp vec4 glass = tint + texture2D(blurred, qt_TexCoord0) * (1.0 - tint.a);
                  return glass * texture2D(mask, qt_TexCoord0).a * cover(point);
              }"

    ShaderEffectSource { id: copy; textureSize: root.small }
    ShaderEffectSource { id: acrossCopy; sourceItem: across }
    ShaderEffectSource { id: downCopy; sourceItem: down }
    ShaderEffectSource { id: fadeCopy; sourceItem: fade }

    Pass {
        id: across
        width: root.small.width
        height: root.small.height
        stride: Qt.point(1.3 / width, 0)
        source: copy
    }

    Pass {
        id: down
        width: root.small.width
        height: root.small.height
        stride: Qt.point(0, 1.3 / height)
        source: acrossCopy
    }

    Rectangle {
        id: fade
        width: 4
        height: 128
        visible: false
    }
}
