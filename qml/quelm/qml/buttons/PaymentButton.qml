import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import ".."
import "../blocks"

FlatButton {
    id: root

    property real sum: 0
    property int amount: 0

    implicitWidth: 600 * Style.scaleFactor
    implicitHeight: 120 * Style.scaleFactor
    horizontalPadding: 40 * Style.scaleFactor

    contentItem: RowLayout {
        spacing: 0

        Image {
            source: "qrc:/quelm/img/cart.svg"
            sourceSize: Qt.size(48 * Style.scaleFactor, 48 * Style.scaleFactor)
        }

        BodyText {
            Layout.leftMargin: 24 * Style.scaleFactor
            text: root.amount
            color: root.textColor
            size: root.textSize
            font.weight: root.textWeight
        }

        BodyText {
            Layout.fillWidth: true
            Layout.leftMargin: 40 * Style.scaleFactor
            text: Look.price(root.sum)
            color: root.textColor
            size: root.textSize
            font.weight: root.textWeight
            horizontalAlignment: Text.AlignRight
            elide: Text.ElideRight
        }
    }
}
