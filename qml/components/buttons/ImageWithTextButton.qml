import QtQuick 2.15
import ".."
import "../base" as Base

Base.ElevationButton {
    id: root

    property string imageSource
    readonly property bool imageExist: core.checkFileExists(imageSource)

    padding: 16 * Style.scaleFactor
    horizontalPadding: padding

    contentItem: Item {
        Base.RoundedImage {
            id: picture

            anchors.horizontalCenter: parent.horizontalCenter
            width: height
            height: root.imageExist ? Math.min(parent.width, parent.height - label.implicitHeight - root.padding) : 0
            radius: root.radius / 2
            source: root.imageExist ? root.imageSource : ""
        }

        Base.PlainText {
            id: label

            anchors.fill: parent
            anchors.topMargin: root.imageExist ? picture.height + root.padding : 0
            text: root.text
            font: root.font
            color: root.palette.buttonText
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
            elide: Text.ElideRight
        }
    }
}
