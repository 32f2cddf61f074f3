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
    implicitHeight: 48 * Style.scaleFactor
    focusPolicy: Qt.NoFocus
    scale: selected ? 1.2 : 1

    contentItem: RowLayout {
        spacing: 24 * Style.scaleFactor

        Base.RoundedImage {
            implicitWidth: 48 * Style.scaleFactor
            implicitHeight: 48 * Style.scaleFactor
            radius: 0
            source: root.model ? Style.mediaImage(root.model.imageId) : ""
        }

        BodyText {
            Layout.fillWidth: true
            text: root.model ? root.model.name : ""
            size: 32
            font.weight: root.selected ? Font.DemiBold : Font.Normal
            elide: Text.ElideRight
        }
    }

    Behavior on scale { NumberAnimation { duration: 150 } }
}
