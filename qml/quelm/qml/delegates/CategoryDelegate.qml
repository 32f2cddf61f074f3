import QtQuick 2.15
import QtQuick.Layouts 1.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

T.AbstractButton {
    id: root

    property QtObject model
    property bool selected: false

    objectName: "category"
    // Half of the gap to each neighbour belongs to the entry.
    implicitHeight: 116 * Style.scaleFactor
    verticalPadding: 34 * Style.scaleFactor
    focusPolicy: Qt.NoFocus

    contentItem: RowLayout {
        spacing: 24 * Style.scaleFactor
        scale: root.selected ? 1.2 : 1

        Behavior on scale { NumberAnimation { duration: 150 } }

        Base.RoundedImage {
            implicitWidth: 48 * Style.scaleFactor
            implicitHeight: 48 * Style.scaleFactor
            radius: 0
            source: root.model ? Style.mediaImage(root.model.imageId) : ""
        }

        Item {
            Layout.fillWidth: true

            // The pane has room for ten letters, so a second line reaches into the gaps between the entries.
            BodyText {
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width
                height: 84 * Style.scaleFactor
                text: root.model ? root.model.name : ""
                size: 32
                font.weight: root.selected ? Font.DemiBold : Font.Normal
                wrapMode: Text.WordWrap
                maximumLineCount: 2
                elide: Text.ElideRight
                fontSizeMode: Text.Fit
                verticalAlignment: Text.AlignVCenter
                minimumPixelSize: 22 * Style.fontScaleFactor
            }
        }
    }
}
