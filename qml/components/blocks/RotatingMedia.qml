import QtQuick 2.15
import ".."
import "../base" as Base

// A picture or a video from disk, or numbered ones in turn.
Item {
    id: root

    // "image", "imageRotation", "video" or "videoRotation"
    property string mode
    property string imageSource
    property string imageTemplate
    property string videoSource
    property string videoTemplate
    property string noExistImageText
    property string noExistVideoText
    property string invalidModeText
    readonly property alias image: image
    readonly property Item video: videoLoader.item
    property bool playing: true

    readonly property bool isImageMode: mode === "image" || mode === "imageRotation"
    readonly property bool isVideoMode: mode === "video" || mode === "videoRotation"
    readonly property var videos: {
        if (mode === "video")
            return core.checkFileExists(videoSource) ? [videoSource] : []
        const found = []
        while (mode === "videoRotation" && videoTemplate && core.checkFileExists(videoTemplate.arg(found.length + 1)))
            found.push(videoTemplate.arg(found.length + 1))
        return found
    }

    function reset() {
        playing = false
        if (video)
            video.rewind()
    }

    function play() {
        playing = true
    }

    Base.PlainText {
        anchors.centerIn: parent
        width: parent.width
        visible: image.source == "" && !root.video
        text: root.isVideoMode ? root.noExistVideoText
                               : root.isImageMode || !root.mode ? root.noExistImageText : root.invalidModeText
        font.pixelSize: 32 * Style.scaleFactor
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
    }

    RotatingImage {
        id: image

        anchors.fill: parent
        visible: root.isImageMode
        source: root.mode === "image" && core.checkFileExists(root.imageSource) ? root.imageSource : numberedSource
        template: root.imageTemplate
        isRotationMode: root.mode === "imageRotation"
        running: root.playing
        fillMode: Image.PreserveAspectCrop
        sourceSize: Qt.size(Style.calculatedWindowWidth, Style.calculatedWindowHeight)
        // The next picture of a rotation would leave a gap while it loads.
        asynchronous: !isRotationMode
    }

    // By address, so that a kiosk without videos does not load the multimedia libraries.
    Loader {
        id: videoLoader

        anchors.fill: parent
        source: root.videos.length > 0 ? "LoopingVideo.qml" : ""
        onLoaded: {
            item.playing = Qt.binding(() => root.playing)
            item.sources = Qt.binding(() => root.videos)
        }
    }
}
