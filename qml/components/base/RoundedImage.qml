import QtQuick 2.15
import "impl"

Rectangle {
    id: root

    property url source
    property real bottomRadius: radius
    property alias fillMode: image.fillMode
    readonly property alias image: image
    // Off: the corners stay square.
    property bool imageLayerEnabled: true

    radius: 20
    color: "transparent"

    Image {
        id: image

        visible: false
        asynchronous: true
        source: root.width > 0 && root.height > 0 ? root.source : ""
        // In steps, so that an item that grows or shrinks does not load it again for each frame. Never 0, for which a
        // photograph is read whole: the source may be set first when the item gets its size.
        sourceSize: Qt.size(Math.max(1, Math.ceil(root.width / 64)) * 64, Math.max(1, Math.ceil(root.height / 64)) * 64)
        fillMode: Image.PreserveAspectCrop
        autoTransform: true
    }

    RoundedShader {
        readonly property Image picture: image
        readonly property real corner: root.imageLayerEnabled ? root.radius : 0
        readonly property real bottomCorner: root.imageLayerEnabled ? root.bottomRadius : 0
        readonly property size pictureSize: {
            if (image.fillMode === Image.Stretch || image.status !== Image.Ready)
                return size
            const choose = image.fillMode === Image.PreserveAspectFit ? Math.min : Math.max
            const factor = choose(width / image.implicitWidth, height / image.implicitHeight)
            return Qt.size(image.implicitWidth * factor, image.implicitHeight * factor)
        }

        anchors.fill: parent
        visible: image.status === Image.Ready
        radii: Qt.vector4d(corner, corner, bottomCorner, bottomCorner)
        painter: "uniform sampler2D picture;
                  uniform highp vec2 pictureSize;
                  lowp vec4 paint(highp vec2 point) {
                      lowp float inside = clamp(0.5 - outside(point, min(size, pictureSize)), 0.0, 1.0);
                      return texture2D(picture, point / pictureSize + 0.5) * inside;
                  }"
    }
}
