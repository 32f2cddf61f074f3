import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import ".."
import "../blocks"

FlatButton {
    id: root

    property real sum: 0

    implicitWidth: 600 * Style.scaleFactor
    implicitHeight: 120 * Style.scaleFactor
    horizontalPadding: 40 * Style.scaleFactor
    text: qsTr("В корзину")

    contentItem: RowLayout {
        spacing: 40 * Style.scaleFactor
        opacity: root.enabled ? 1 : 0.5

        BodyText {
            text: Look.price(root.sum)
            color: root.textColor
            size: root.textSize
            font.weight: root.textWeight
        }

        BodyText {
            Layout.fillWidth: true
            text: root.text
            color: root.textColor
            size: root.textSize
            font.weight: root.textWeight
            horizontalAlignment: Text.AlignRight
            elide: Text.ElideRight
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 28 * Style.fontScaleFactor
        }
    }
}
