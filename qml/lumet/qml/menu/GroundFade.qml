import QtQuick 2.15

// Lets what lies under it fade into the ground towards an edge. A mask would look the same, but would copy the whole
// list for each frame of a scroll.
ShaderEffect {
    id: root

    // An opaque item that fills the same parent
    required property Item ground
    // It stands at the lower edge, not at the upper.
    property bool isBelow: false

    readonly property real edge: isBelow ? 1 : 0
    readonly property Item source: copy

    width: ground.width
    fragmentShader: "
        varying highp vec2 qt_TexCoord0;
        uniform lowp float qt_Opacity;
        uniform sampler2D source;
        uniform highp float edge;
        void main() {
            gl_FragColor = texture2D(source, qt_TexCoord0) * (1.0 - abs(qt_TexCoord0.y - edge)) * qt_Opacity;
        }"

    ShaderEffectSource {
        id: copy
        sourceItem: root.ground
        sourceRect: Qt.rect(root.x, root.y, root.width, root.height)
    }
}
