import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// A segmented control. The host gives `multiView` its delegate.
Rectangle {
    id: root

    property alias model: list.model
    property int currentIndex: 0
    property color highlightColor: Style.primary
    property alias multiView: list
    property alias scroll: hints.scrollBar
    property alias highlightMoveDuration: list.highlightMoveDuration
    property alias highlightResizeDuration: list.highlightResizeDuration
    property alias highlightMoveVelocity: list.highlightMoveVelocity

    radius: height / 2
    color: Style.surface

    ListView {
        id: list
        anchors.fill: parent
        orientation: ListView.Horizontal
        clip: true
        interactive: count > 5
        currentIndex: root.currentIndex
        highlightMoveDuration: 200
        highlightResizeDuration: 100
        highlightMoveVelocity: 1000
        // The neighbours of the current cell come into view with it.
        highlightRangeMode: ListView.ApplyRange
        preferredHighlightBegin: width / 4
        preferredHighlightEnd: width * 3 / 4
        // A new model takes the view back to its first cell.
        onCountChanged: currentIndex = Qt.binding(() => root.currentIndex)

        highlight: Rectangle {
            radius: height / 2
            color: root.highlightColor
        }
    }

    ScrollHints {
        id: hints
        anchors.fill: parent
        view: list
        color: Style.background
        edgeWidth: 50 * Style.scaleFactor
        withButtons: false
        scrollBar.visible: list.moving
    }
}
