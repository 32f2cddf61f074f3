import QtQuick 2.15
import kelvane.zet 1.0

// A picture or a silent video that fills the item.
Item {
    id: root

    property int mediaType: MediaType.Image
    property url source
    readonly property bool isVideo: mediaType === MediaType.Video

    Image {
        anchors.fill: parent
        source: root.isVideo ? "" : root.source
        sourceSize: Qt.size(width, height)
        fillMode: Image.PreserveAspectCrop
        autoTransform: true
        asynchronous: true
    }

    // By address, so that a kiosk without videos does not load the multimedia libraries.
    Loader {
        objectName: "video"
        anchors.fill: parent
        visible: root.isVideo
        source: root.isVideo && root.visible ? "qrc:/components/blocks/LoopingVideo.qml" : ""
        onLoaded: {
            item.muted = true
            item.sources = Qt.binding(() => root.isVideo ? [root.source] : [])
        }
    }
}
