import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

AbstractButton {
    id: root

    property color color: Style.primary

    implicitWidth: 48 * Style.scaleFactor
    implicitHeight: implicitWidth
    icon.color: Style.primaryOn
    opacity: enabled ? 1 : 0.5

    Rectangle {
        anchors.fill: parent
        radius: width / 2
        color: root.color
        scale: root.pressed ? 0.9 : 1

        PressBehavior on scale {}

        Base.ColoredImage {
            anchors.centerIn: parent
            width: Math.round(parent.width * 0.55)
            height: width
            source: root.icon.source
            color: root.icon.color
        }
    }
}
