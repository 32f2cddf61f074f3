import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// The name of a line, and what it consists of.
Column {
    id: root

    required property Traits traits

    spacing: (traits.isPackage ? 14 : 22) * Style.scaleFactor

    CartText {
        width: root.width
        text: root.traits.nameWithSize()
        size: 30
        font.weight: Font.Medium
        maximumLineCount: 2
    }

    Rectangle {
        width: gift.width
        height: gift.height
        visible: root.traits.isFreeAward
        radius: height / 2
        color: "transparent"
        border.color: Style.lumet.backgroundColor

        Row {
            id: gift

            padding: 8 * Style.scaleFactor
            rightPadding: 16 * Style.scaleFactor
            spacing: 8 * Style.scaleFactor

            Base.ColoredImage {
                source: "qrc:/basic/img/gift_outlined_24px.svg"
                color: Style.lumet.textColor
            }

            CartText {
                anchors.verticalCenter: parent.verticalCenter
                text: qsTr("Award product")
                size: 18
            }
        }
    }

    CartModifiersText {
        width: root.width
        dataModel: root.traits.good
    }

    Repeater {
        model: root.traits.isPackage && root.traits.good ? root.traits.good.groups : null

        Column {
            id: entry

            required property var model
            readonly property QtObject group: model.qtObject
            readonly property Traits dish: Traits { good: entry.group ? entry.group.activeDish : null }

            spacing: 6 * Style.scaleFactor

            CartText {
                width: root.width
                text: entry.dish.nameWithSize()
                size: 20
            }

            CartModifiersText {
                width: root.width
                dataModel: entry.dish.good
            }
        }
    }
}
