import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// The panel with the buttons under a page or popup.
Pane {
    id: root

    property color color: Style.surface
    property bool shadowEnabled: true
    property real leftTopRadius: 16 * Style.scaleFactor
    property real rightTopRadius: 16 * Style.scaleFactor
    property real leftBottomRadius: 0
    property real rightBottomRadius: 0

    implicitHeight: 120 * Style.scaleFactor
    padding: 22.5 * Style.scaleFactor

    background: Item {
        Base.CardShadow {
            visible: root.shadowEnabled
            radius: Math.max(root.leftTopRadius, root.leftBottomRadius)
            verticalOffset: 0
        }

        Base.RoundedRectangle {
            anchors.fill: parent
            color: root.color
            leftTopRadius: root.leftTopRadius
            rightTopRadius: root.rightTopRadius
            leftBottomRadius: root.leftBottomRadius
            rightBottomRadius: root.rightBottomRadius
        }
    }
}
