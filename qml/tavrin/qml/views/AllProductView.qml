import QtQuick 2.15
import "qrc:/components"

// All categories of the menu, one below the other.
Flickable {
    id: root

    // The top category at which the list stands
    property QtObject currentCategory
    // Where a category's title stands when the list was moved to it
    property real headroom: 0
    readonly property real gap: 70 * Style.tavrin.scaleFactor

    signal goodClicked(QtObject good)

    // Moves to a top category or to one of their children. "All Menu" has the top ones as its children, where those that
    // have children of their own show no goods.
    function setUuid(uuid, immediately = false) {
        const all = entries()
        const entry = all.find(entry => entry.category.uuid === uuid) || all.find(entry => entry.sectionOf(uuid))
        if (entry)
            moveTo((entry.sectionOf(uuid) || entry).mapToItem(column, 0, 0).y, entry.category, immediately)
    }

    function rewind() {
        moveTo(0, null, true)
        followPosition()
    }

    function moveTo(position, category, immediately) {
        cancelFlick()
        scroll.stop()
        scroll.to = position
        if (immediately)
            contentY = position
        else
            scroll.start()
        currentCategory = category
    }

    function entries() {
        return Array.from(column.children).filter(child => child.category && child.height > 0)
    }

    function followPosition() {
        const passed = entries().filter((entry, index) => index === 0 || entry.y - gap <= contentY)
        currentCategory = passed.length > 0 ? passed[passed.length - 1].category : null
    }

    objectName: "productList"
    clip: true
    flickableDirection: Flickable.VerticalFlick
    // The last category too can be brought to the top.
    contentHeight: Math.max(headroom + column.height + gap, column.lastTop + height)
    onDragStarted: scroll.stop()
    onContentYChanged: if (!scroll.running) followPosition()

    NumberAnimation {
        id: scroll
        target: root
        property: "contentY"
        duration: 600
        easing.type: Easing.OutQuad
    }

    Column {
        id: column

        property real lastTop: 0

        y: root.headroom
        width: root.width
        spacing: root.gap
        onPositioningComplete: {
            lastTop = Math.max(0, ...root.entries().map(entry => entry.y))
            if (!scroll.running)
                root.followPosition()
        }

        Repeater {
            model: storage.mainMenu

            Column {
                id: entry

                readonly property QtObject category: model.qtObject || null
                readonly property bool hasChildren: category !== null && !category.childGroups.isEmpty

                function sectionOf(uuid) {
                    return Array.from(children)
                            .find(child => child.category && child.category.uuid === uuid && child.height > 0)
                }

                width: root.width
                spacing: root.gap

                Repeater {
                    model: !entry.category ? 0 : entry.hasChildren ? entry.category.childGroups.count : 1

                    ProductView {
                        width: root.width
                        category: entry.hasChildren && entry.category
                                ? entry.category.childGroups.get(index) : entry.category
                        windowTop: root.contentY - root.headroom - entry.y - y
                        windowHeight: root.height
                        onGoodClicked: root.goodClicked(good)
                    }
                }
            }
        }
    }
}
