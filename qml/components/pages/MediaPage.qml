import QtQuick 2.15
import ".."
import "../blocks" as Blocks

// A page that is filled by pictures or videos from the theme's folder.
Rectangle {
    id: root

    property alias mode: media.mode
    property string filePrefix: Style.imagePath
    property string mediaSource: "background"
    property string imageSource: filePrefix + mediaSource + ".png"
    property string imageSourceTemplate: filePrefix + mediaSource + "_%3.png"
    property string videoSource: filePrefix + mediaSource + ".webm"
    property string videoSourceTemplate: filePrefix + mediaSource + "_%3.webm"
    readonly property alias mediaComponent: media

    function reset() {
        media.reset()
    }

    function play() {
        media.play()
    }

    color: Style.background

    Blocks.RotatingMedia {
        id: media
        anchors.fill: parent
        imageSource: root.imageSource
        imageTemplate: root.imageSourceTemplate
        videoSource: root.videoSource
        videoTemplate: root.videoSourceTemplate
        noExistImageText: qsTr("Image doesn't exist")
        noExistVideoText: qsTr("Video doesn't exist")
        invalidModeText: qsTr("Selected invalid media mode")
    }
}
