import QtQuick 2.15
import ".."
import "../base" as Base

Base.ElevationButton {
    id: root

    property string imageSource
    readonly property bool imageExist: imageSource.startsWith("qrc:") || core.checkFileExists(imageSource)
    property real textHOffset: 0
    property real textVOffset: 0
    property real imageBottomMargin: 0

    padding: 16 * Style.scaleFactor
    horizontalPadding: padding
    waveStartColor: Qt.rgba(palette.button.r, palette.button.g, palette.button.b, 0.5)

    contentItem: Item {
        Base.PlainText {
            x: root.textHOffset
            y: root.textVOffset
            width: parent.width
            height: parent.height
            text: root.text
            font: root.font
            color: root.palette.buttonText
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
            wrapMode: Text.Wrap
        }
    }

    // Between the face of the button and its waves
    Base.RoundedImage {
        parent: root.waveItem
        anchors.fill: parent
        anchors.bottomMargin: root.imageBottomMargin
        z: -1
        radius: root.radius
        fillMode: Image.PreserveAspectFit
        source: root.imageExist ? root.imageSource : ""
    }
}
