import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "qrc:/components/base" as Base

T.Pane {
    id: root

    property bool shadowEnabled: true
    property color color: Style.tavrin.surface
    property real leftTopRadius: 16 * Style.tavrin.scaleFactor
    property real rightTopRadius: 16 * Style.tavrin.scaleFactor
    property real leftBottomRadius: 0
    property real rightBottomRadius: 0

    width: parent.width
    implicitHeight: 120 * Style.tavrin.scaleFactor
    padding: 22.5 * Style.tavrin.scaleFactor

    background: Base.RoundedRectangle {
        color: root.color
        leftTopRadius: root.leftTopRadius
        rightTopRadius: root.rightTopRadius
        leftBottomRadius: root.leftBottomRadius
        rightBottomRadius: root.rightBottomRadius

        Base.CardShadow { visible: root.shadowEnabled }

        Rectangle {
            anchors.bottom: parent.top
            width: parent.width
            height: 10 * Style.tavrin.scaleFactor
            color: Style.tavrin.backgroundOn
        }
    }
}
