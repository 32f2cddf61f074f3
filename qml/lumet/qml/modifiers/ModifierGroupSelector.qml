import QtQuick 2.15
import "qrc:/components"

// The buttons of the groups: centred as a whole, or with the open one in the middle.
Flickable {
    id: root

    // An array of records
    property var model: []
    property int realCurrentIndex: -1
    property real fakeSpacing: 50 * Style.scaleFactor
    readonly property real cellWidth: 100 * Style.scaleFactor + fakeSpacing
    readonly property real sideMargin: (width - (realCurrentIndex >= 0 ? cellWidth : Math.min(rowWidth, width))) / 2
    readonly property real rowWidth: buttons.count * cellWidth

    signal groupClicked(int index)

    function scrollToIndex(index, skipAnimation) {
        scroll.to = Math.max(0, index) * cellWidth
        scroll.duration = skipAnimation ? 0 : 250
        scroll.restart()
    }

    implicitHeight: 145 * Style.scaleFactor
    contentWidth: rowWidth + 2 * sideMargin
    boundsBehavior: Flickable.StopAtBounds
    flickableDirection: Flickable.HorizontalFlick
    onRealCurrentIndexChanged: scrollToIndex(realCurrentIndex, false)
    onDragStarted: scroll.stop()

    Row {
        x: root.sideMargin

        Behavior on x {
            enabled: root.visible
            NumberAnimation { duration: 250; easing.type: Easing.OutQuad }
        }

        Repeater {
            id: buttons

            model: root.model

            ModifierGroupButton {
                required property int index
                readonly property QtObject record: root.model[index] || null

                width: root.cellWidth
                sourceModel: record ? record.modifiers : null
                text: record ? record.name : ""
                isActive: index === root.realCurrentIndex
                scale: isActive ? 1.2 : 1
                onClicked: root.groupClicked(index)

                Behavior on scale {
                    NumberAnimation { duration: 125; easing.type: Easing.OutQuad }
                }
            }
        }
    }

    NumberAnimation {
        id: scroll

        target: root
        property: "contentX"
        easing.type: Easing.OutQuad
    }
}
