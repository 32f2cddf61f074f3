import QtQuick 2.15
import "qrc:/components"
import "qrc:/basic/qml/blocks" as Basic
import "../blocks"

Tile {
    id: root

    required property url imageSource
    required property string name

    objectName: "category"
    implicitWidth: 200 * Style.scaleFactor
    implicitHeight: 234 * Style.scaleFactor
    pressedScale: 0.9

    Column {
        width: root.width
        spacing: 10 * Style.scaleFactor

        Basic.CardPicture {
            width: root.width
            height: 200 * Style.scaleFactor
            radius: 20 * Style.scaleFactor
            source: root.imageSource
        }

        CardLabel {
            text: root.name
            color: Style.lumet.textColor
            size: 20
            font.weight: Font.Medium
        }
    }
}
