import QtQuick 2.15

// A layer effect: the item fades out towards its upper and its lower edge.
ShaderEffect {
    property var source
    // Shares of the height
    property real fadeAbove: 0.05
    property real fadeBelow: 0.05

    fragmentShader: "
        varying highp vec2 qt_TexCoord0;
        uniform lowp float qt_Opacity;
        uniform sampler2D source;
        uniform highp float fadeAbove;
        uniform highp float fadeBelow;
        void main() {
            highp float shown = min(min(qt_TexCoord0.y / fadeAbove, (1.0 - qt_TexCoord0.y) / fadeBelow), 1.0);
            gl_FragColor = texture2D(source, qt_TexCoord0) * shown * qt_Opacity;
        }"
}
