import QtQuick 2.15
import "qrc:/components"

// Segments in a pill, of which the current one is marked. Whoever uses it moves the mark.
Rectangle {
    id: root

    property alias model: view.model
    // A delegate finds its width in `segmentWidth`.
    property alias delegateContent: view.delegate
    property int currentIndex: 0
    property real padding: 4 * Style.tavrin.scaleFactor
    readonly property alias multiView: view
    property alias highlightMoveDuration: view.highlightMoveDuration
    property alias highlightResizeDuration: view.highlightResizeDuration
    property alias highlightMoveVelocity: view.highlightMoveVelocity
    // More than five do not fit; half of the next one shows that there are more.
    readonly property real segmentWidth: view.width / Math.max(1, Math.min(view.count, 5.5))

    // A view forgets its index with each change of its model.
    function mark() {
        view.currentIndex = currentIndex
    }

    implicitWidth: view.count < 5 ? view.count * 200 * Style.tavrin.scaleFactor + 2 * padding : parent.width
    implicitHeight: 70 * Style.tavrin.scaleFactor
    radius: height / 2
    color: Style.tavrin.surfaceLow
    onCurrentIndexChanged: mark()

    ListView {
        id: view
        anchors.fill: parent
        anchors.margins: root.padding
        orientation: ListView.Horizontal
        interactive: count > 5
        clip: interactive
        highlightMoveDuration: 200
        highlightResizeDuration: 100
        highlightMoveVelocity: 1000
        onCountChanged: Qt.callLater(root.mark)

        highlight: Rectangle {
            radius: height / 2
            color: Style.tavrin.primary
        }
    }
}
