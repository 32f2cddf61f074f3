import QtQuick 2.15
import "qrc:/components"
import "qrc:/basic/qml/blocks" as Basic
import "../delegates"

// The categories on a wheel: they grow towards the middle, and close up the gaps that the smaller ones leave.
PathView {
    id: root

    property QtObject menu
    property int preferredPathItemCount: 9
    // Also in a short menu, whose neighbours would otherwise stand at the very edges, where nothing is seen.
    readonly property real step: 1 / (preferredPathItemCount - 1)
    readonly property real cellHeight: height * step
    readonly property real cardHeight: 234 * Style.scaleFactor

    signal categoryClickedByUid(string uid)

    // Turns to the category that is that group, or holds it.
    function categoryUidLogic(uid) {
        const category = menu.toVarArray().find(group => group.uuid === uid || group.childGroups.get(uid))
        const index = category ? categories.indexOf(category) : -1
        if (index >= 0)
            currentIndex = index
    }

    function getCurrentUid() {
        const category = categories.get(currentIndex)
        return category ? category.uuid : ""
    }

    // `distance` is that of the card's cell from the middle, as a share of the height.
    function cardOffset(distance) {
        let shrunk = distance / 2
        for (let between = Math.abs(distance) - step; between > 0; between -= step)
            shrunk += Math.sign(distance) * between
        const spread = (30.48 * Style.scaleFactor + (cardHeight - cellHeight) * 1.5) / step
        return (cellHeight - cardHeight) / 2 + spread * distance - shrunk * cardHeight
    }

    model: Basic.OfferedModel {
        id: categories
        source: root.menu
    }
    pathItemCount: Math.max(1, Math.min(categories.count, preferredPathItemCount))
    preferredHighlightBegin: 0.5
    preferredHighlightEnd: 0.5
    highlightRangeMode: PathView.StrictlyEnforceRange
    highlightMoveDuration: 500

    path: Path {
        startX: root.width / 2
        startY: (root.height - root.pathItemCount * root.cellHeight) / 2

        PathLine {
            x: root.width / 2
            y: (root.height + root.pathItemCount * root.cellHeight) / 2
        }
    }

    delegate: Item {
        id: cell

        required property int index
        required property var model
        readonly property QtObject category: model.qtObject
        readonly property real distance: root.height > 0 ? (y + height / 2) / root.height - 0.5 : 0

        width: root.width
        height: root.cellHeight

        Item {
            y: root.cardOffset(cell.distance)
            width: card.width
            height: card.height
            visible: opacity > 0
            scale: 1 - Math.abs(cell.distance)
            opacity: Math.sqrt(Math.max(0, 1 - 4 * cell.distance * cell.distance)) * scale

            CategoryCard {
                id: card

                imageSource: cell.category ? Style.mediaImage(cell.category.imageId) : ""
                name: cell.category ? cell.category.name : ""
                onClicked: {
                    root.currentIndex = cell.index
                    root.categoryClickedByUid(cell.category.uuid)
                }
            }
        }
    }
}
