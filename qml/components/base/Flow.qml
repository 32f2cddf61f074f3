import QtQuick 2.15

// Lays its visible children out in centred rows.
Item {
    id: root

    property real horizontalSpacing: 10
    property real verticalSpacing: 10

    function rowsOfChildren() {
        const rows = []
        for (const item of Array.from(visibleChildren).filter(child => !(child instanceof Repeater))) {
            const row = rows[rows.length - 1]
            if (row && row.width + horizontalSpacing + item.width < width) {
                row.items.push(item)
                row.width += horizontalSpacing + item.width
                row.height = Math.max(row.height, item.height)
            } else {
                rows.push({ items: [item], width: item.width, height: item.height })
            }
        }
        return rows
    }

    function place() {
        let top = 0
        for (const row of rowsOfChildren()) {
            let left = (width - row.width) / 2
            for (const item of row.items) {
                item.x = left
                item.y = top
                left += item.width + horizontalSpacing
            }
            top += row.height + verticalSpacing
        }
        implicitHeight = Math.max(0, top - verticalSpacing)
    }

    onWidthChanged: place()
    // A new child has no size yet.
    onVisibleChildrenChanged: placing.restart()

    Timer {
        id: placing
        interval: 0
        onTriggered: root.place()
    }

    Component.onCompleted: place()
}
