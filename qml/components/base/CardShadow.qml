import QtQuick 2.15
import "impl"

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

    mesh: FrameMesh { id: frame }
    vertexShader: frame.vertexShader
}
