import QtQuick 2.15
import "qrc:/components"

// The whole menu as one list of sections. Every section knows its height, so a scroll finds any of them exactly,
// but has cards only near the part that is seen.
Flickable {
    id: root

    property QtObject originModel
    property var cellRects: [
        { x: 0, y: 0, width: 1, height: 1, type: 0 },
        { x: 1, y: 0, width: 2, height: 2, type: 1 },
        { x: 0, y: 1, width: 1, height: 1, type: 0 }
    ]
    property int columns: 3
    property point defaultCellPoint: Qt.point(0, 2)
    property real cellWidth: Style.lumet.productCardWidth
    property real cellHeight: Style.lumet.productCardHeight
    property real footerHeight: 0
    property bool isIgnoreCurrentItemIndexChanging: false

    // The top-level groups, each followed by its children
    readonly property var unfoldedMenuCache: storage.isMenuReady && originModel
        ? [].concat(...originModel.toVarArray().map(group => [group].concat(group.childGroups.toVarArray()))) : []
    readonly property string currentUid: {
        const section = visible && column.height > 0 ? column.childAt(1, contentY + height / 4) : null
        return section && section.group ? section.group.uuid : ""
    }
    // The position in steps, so that the sections need not look at every frame of a scroll.
    readonly property real coarseStep: 120 * Style.scaleFactor
    readonly property real coarseY: Math.floor(contentY / coarseStep) * coarseStep

    signal itemClicked(Item item, QtObject product)
    signal bannerClicked(Item item, QtObject product)
    signal packageClicked(Item item, QtObject product)

    // A group with subgroups begins where the first of them does.
    function categoryUidLogic(uid) {
        const group = unfoldedMenuCache.find(group => group.uuid === uid)
        const section = group && Array.from(column.children).find(
            child => child.isShown && (child.group === group || group.childGroups.contains(child.group)))
        if (!section)
            return
        cancelFlick()
        scroll.stop()
        scroll.to = Math.max(-topMargin, Math.min(section.y, contentHeight + bottomMargin - height))
        // Only the last screen of a long way is travelled, or every card on it would be made.
        contentY = Math.max(scroll.to - height, Math.min(contentY, scroll.to + height))
        scroll.start()
    }

    function positionViewAtBeginning() {
        cancelFlick()
        scroll.stop()
        contentY = -topMargin
    }

    topMargin: 20 * Style.scaleFactor
    bottomMargin: footerHeight + 40 * Style.scaleFactor
    contentHeight: column.height
    flickableDirection: Flickable.VerticalFlick
    onDragStarted: scroll.stop()

    Column {
        id: column

        Repeater {
            model: root.unfoldedMenuCache.filter(group => group.childGroups.isEmpty)

            MenuSection {
                required property var model

                width: root.width
                group: model.modelData
                view: root
            }
        }
    }

    NumberAnimation {
        id: scroll

        target: root
        property: "contentY"
        duration: 600
        easing.type: Easing.OutQuad
    }
}
