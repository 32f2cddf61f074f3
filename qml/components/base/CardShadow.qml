import QtQuick 2.15

// A shadow that lies only around its card. What a card hides would be most of the cost of a list that scrolls.
Shadow {
    // From the outer edge to where the card, its corners included, covers everything
    readonly property real depth: 2 * blur + Math.abs(verticalOffset) + 0.3 * radius

    painter: "uniform lowp vec4 color;
              uniform highp float blur;
              uniform highp float verticalOffset;
              lowp vec4 paint(highp vec2 point) {
                  highp vec2 card = size - 2.0 * blur;
                  lowp float uncovered = clamp(1.0 + outside(point + vec2(0.0, verticalOffset), card), 0.0, 1.0);
                  return color * uncovered * (1.0 - smoothstep(-blur, blur, outside(point, card)));
              }"

    // A strip of four cells, which the shader bends into a frame
    mesh: GridMesh { resolution: Qt.size(4, 1) }
    vertexShader: "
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
