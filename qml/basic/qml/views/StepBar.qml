import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// A row of steps with a frame around the current one. It stands in the middle while it fits.
Flickable {
    id: root

    property alias count: steps.model
    property alias delegate: steps.delegate
    property int currentIndex: -1
    property real modifierWidth: 100 * Style.scaleFactor
    property real modifierHeight: 100 * Style.scaleFactor
    property real modifierSpacing: 16 * Style.scaleFactor

    readonly property real frameMargin: 8 * Style.scaleFactor
    readonly property Item currentItem: steps.count > 0 && row.width > 0 ? steps.itemAt(currentIndex) : null

    function stepAt(index) {
        return steps.itemAt(index)
    }

    function reveal(index) {
        const step = stepAt(index)
        if (!step)
            return
        row.forceLayout()
        scroll.stop()
        scroll.to = Math.max(0, step.x + step.width + 2 * frameMargin - width)
        scroll.start()
    }

    implicitHeight: 160 * Style.scaleFactor
    contentWidth: Math.max(width, row.width + 2 * frameMargin)
    flickableDirection: Flickable.HorizontalFlick
    interactive: contentWidth > width
    clip: interactive
    onCurrentIndexChanged: reveal(currentIndex)

    Rectangle {
        id: frame

        // It slides from step to step, and is simply there when the bar is new.
        property bool slides: false

        x: root.currentItem ? row.x + root.currentItem.x - root.frameMargin : 0
        width: root.currentItem ? root.currentItem.width + 2 * root.frameMargin : 0
        height: root.height
        visible: root.currentItem !== null
        radius: 20 * Style.scaleFactor
        color: Style.primary
        onVisibleChanged: Qt.callLater(() => slides = visible)

        Behavior on x {
            enabled: frame.slides
            NumberAnimation { duration: 300; easing.type: Easing.OutCubic }
        }

        Behavior on width {
            enabled: frame.slides
            NumberAnimation { duration: 300; easing.type: Easing.OutCubic }
        }
    }

    Row {
        id: row
        x: (root.contentWidth - width) / 2
        y: root.frameMargin
        spacing: 32 * Style.scaleFactor

        Repeater {
            id: steps
        }
    }

    NumberAnimation {
        id: scroll
        target: root
        property: "contentX"
        duration: 300
        easing.type: Easing.OutCubic
    }
}
