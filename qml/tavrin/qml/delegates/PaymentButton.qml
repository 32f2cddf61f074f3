import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

TavButton {
    id: root

    property string type
    property string hint
    property url picture
    property bool isAwaited: false

    objectName: type + "Button"
    width: parent.width
    height: 170 * Style.tavrin.scaleFactor
    visible: customer.paymentsTypes.includes(type)
    opacity: enabled || isAwaited ? 1 : 0.6
    padding: 0
    horizontalPadding: 43 * Style.tavrin.scaleFactor
    palette.button: pressed ? Style.tavrin.primary : "white"

    contentItem: Item {
        Picture {
            id: sign
            anchors.verticalCenter: parent.verticalCenter
            width: 110 * Style.tavrin.scaleFactor
            height: width
            visible: !root.isAwaited
            source: root.picture
        }

        Base.BusyIndicator {
            anchors.fill: sign
            visible: root.isAwaited
            running: visible
            color: Style.tavrin.primary
        }

        Column {
            anchors.verticalCenter: parent.verticalCenter
            x: sign.width + 32 * Style.tavrin.scaleFactor
            width: parent.width - x

            Repeater {
                model: root.hint ? 2 : 1

                TavText {
                    width: parent ? parent.width : 0
                    text: index === 0 ? root.text : root.hint
                    size: index === 0 ? 48 : 30
                    font.weight: index === 0 ? Font.Bold : Font.Medium
                    horizontalAlignment: Text.AlignLeft
                    wrapMode: Text.NoWrap
                    fontSizeMode: Text.HorizontalFit
                    elide: Text.ElideLeft
                }
            }
        }
    }
}
