import QtQuick 2.15
import kelvane.zet 1.0
import ".."

// The labels and icons over the picture of a good.
Item {
    id: root

    property var tagModel: null
    property var iconModel: null
    property string fontFamily

    Column {
        anchors.top: parent.top
        anchors.right: parent.right
        anchors.margins: 11 * Style.scaleFactor
        spacing: 4 * Style.scaleFactor

        Repeater {
            model: root.tagModel && root.tagModel.count > 0
                   ? root.tagModel.toVarArray().filter(tag => tag.tagType === TagType.Tag).slice(0, 4) : []

            Rectangle {
                anchors.right: parent ? parent.right : undefined
                width: Math.min(label.implicitWidth, 210 * Style.scaleFactor)
                height: 26 * Style.scaleFactor
                radius: 8 * Style.scaleFactor
                color: modelData.bgColor || Style.primary

                PlainText {
                    id: label
                    anchors.fill: parent
                    topPadding: 5 * Style.scaleFactor
                    bottomPadding: 3 * Style.scaleFactor
                    leftPadding: 6 * Style.scaleFactor
                    rightPadding: 6 * Style.scaleFactor
                    text: modelData.name
                    color: modelData.color || Style.primaryOn
                    font.family: root.fontFamily
                    font.bold: true
                    font.pixelSize: 18 * Style.fontScaleFactor
                    verticalAlignment: Text.AlignVCenter
                    elide: Text.ElideRight
                }
            }
        }
    }

    Row {
        anchors.left: parent.left
        anchors.bottom: parent.bottom
        anchors.leftMargin: 55 * Style.scaleFactor
        anchors.bottomMargin: 25 * Style.scaleFactor
        spacing: 4 * Style.scaleFactor

        Repeater {
            model: root.iconModel

            Rectangle {
                width: 35 * Style.scaleFactor
                height: width
                visible: index < 4
                radius: width / 2
                color: Style.surfaceLow

                RoundedImage {
                    anchors.fill: parent
                    anchors.margins: 2 * Style.scaleFactor
                    radius: width / 2
                    source: Style.mediaImage(model.imageId)
                }
            }
        }
    }
}
