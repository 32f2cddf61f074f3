import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../delegates"

// The drum: the categories turn past its middle, where they are largest.
PathView {
    id: root

    property alias originModel: categories.source
    // Both are positions in `originModel`.
    property int selectedIndex: 0
    property int centredIndex: 0
    property int preferredPathItemCount: 9

    readonly property real cellHeight: height / Math.max(1, pathItemCount)

    signal categoryClicked(int index)
    signal categoryClickedByUid(string uid)

    function centre() {
        currentIndex = Math.max(0, originModel ? categories.indexOf(originModel.get(centredIndex)) : 0)
    }

    function settle() {
        centre()
        positionViewAtIndex(currentIndex, PathView.Center)
    }

    function reset() {
        positionViewAtIndex(0, PathView.Center)
        centre()
    }

    pathItemCount: Math.max(1, Math.min(count, preferredPathItemCount))
    highlightRangeMode: PathView.StrictlyEnforceRange
    preferredHighlightBegin: 0.5
    preferredHighlightEnd: 0.5
    dragMargin: width / 2
    onCentredIndexChanged: centre()
    // PathView gives up a turn when its number of cells changes.
    onPathItemCountChanged: Qt.callLater(settle)
    onCountChanged: Qt.callLater(centre)

    model: OfferedModel {
        id: categories
    }

    path: Path {
        startX: root.width / 2
        startY: -root.cellHeight / 2

        PathLine { x: root.width / 2; y: root.height + root.cellHeight / 2 }
    }

    delegate: Item {
        id: cell

        readonly property real angle: Math.max(0, Math.min(1, (y + height / 2) / root.height)) * Math.PI

        width: root.width
        height: root.cellHeight
        z: Math.sin(angle)

        CategoryDelegate {
            property real pressScale: pressed ? 0.95 : 1

            y: (1 - Math.cos(cell.angle)) / 2 * root.height - cell.y - height / 2
            width: parent.width
            opacity: Math.sin(cell.angle)
            visible: opacity > 0.05
            scale: (0.5 + Math.sin(cell.angle) / 2) * pressScale
            name: qtObject ? qtObject.name : ""
            imageSource: qtObject ? Style.mediaImage(qtObject.imageId) : ""
            active: !!root.originModel && root.originModel.indexOf(qtObject) === root.selectedIndex
            onClicked: {
                root.currentIndex = index
                root.categoryClickedByUid(qtObject.uuid)
            }

            PressBehavior on pressScale {}
        }
    }
}
