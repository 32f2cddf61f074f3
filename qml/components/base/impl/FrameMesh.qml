import QtQuick 2.15

// Lets a `RoundedShader` draw only a frame, as wide as its property `depth`: a strip of four cells, and the shader that
// bends it.
GridMesh {
    resolution: Qt.size(4, 1)

    readonly property string vertexShader: "
        attribute highp vec4 qt_Vertex;
        attribute highp vec2 qt_MultiTexCoord0;
        uniform highp mat4 qt_Matrix;
        uniform highp vec2 size;
        uniform highp float depth;
        varying highp vec2 qt_TexCoord0;

        void main() {
            highp float turn = floor(qt_MultiTexCoord0.x * 4.0 + 0.5);
            highp vec2 corner = vec2(turn == 1.0 || turn == 2.0, turn == 2.0 || turn == 3.0);
            highp vec2 inset = min(vec2(depth), size / 2.0) * qt_MultiTexCoord0.y;
            highp vec2 point = mix(inset, size - inset, corner);
            qt_TexCoord0 = point / size;
            gl_Position = qt_Matrix * vec4(point - qt_MultiTexCoord0 * size + qt_Vertex.xy, 0.0, 1.0);
        }"
}
