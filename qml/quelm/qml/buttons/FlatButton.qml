import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../blocks"

// What all buttons of the theme are made of: a text, an icon or both on a coloured ground.
T.RoundButton {
    id: root

    property color color: Look.accent
    property color textColor: "white"
    // In design pixels
    property real textSize: 40
    property int textWeight: Font.DemiBold

    radius: 12 * Style.scaleFactor
    focusPolicy: Qt.NoFocus
    icon.color: textColor

    background: Rectangle {
        radius: root.radius
        color: root.color
    }

    contentItem: Item {
        opacity: root.enabled ? 1 : 0.5

        Row {
            anchors.centerIn: parent
            spacing: root.spacing

            Loader {
                anchors.verticalCenter: parent.verticalCenter
                active: root.icon.source.toString() !== ""
                visible: active
                sourceComponent: Base.ColoredImage {
                    width: root.icon.width
                    height: root.icon.height
                    source: root.icon.source
                    color: root.icon.color
                }
            }

            BodyText {
                anchors.verticalCenter: parent.verticalCenter
                visible: text !== ""
                text: root.text
                color: root.textColor
                size: root.textSize
                font.weight: root.textWeight
            }
        }
    }
}
