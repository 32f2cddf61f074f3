import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/basic/qml/blocks" as Basic
import "../delegates"

// The name and the tiles of one category.
Item {
    id: root

    required property QtObject group
    // The `MenuView` that it stands in
    required property Flickable view
    readonly property bool isShown: !!group && !group.hidden && !group.isEmpty && (group.isEnabled || goods.withStopped)
    readonly property bool hasSpotlight: !!group && group.hasSpotlightedDish
    // Rises whenever another good may have come to a place.
    property int revision: 0

    implicitHeight: cells.y + cells.height
    visible: isShown

    Basic.OfferedModel {
        id: goods

        source: root.group ? root.group.goods : null
        onRowsInserted: ++root.revision
        onRowsRemoved: ++root.revision
        onModelReset: ++root.revision
    }

    Base.PlainText {
        id: title

        objectName: "sectionTitle"
        x: 20 * Style.scaleFactor
        y: 20 * Style.scaleFactor
        width: root.width - 2 * x
        height: 39 * Style.scaleFactor
        text: root.group ? root.group.name : ""
        color: Style.lumet.textColor
        font.pixelSize: 32 * Style.fontScaleFactor
        elide: Text.ElideRight
    }

    CellView {
        id: cells

        x: 20 * Style.scaleFactor
        y: title.y + title.height + 20 * Style.scaleFactor
        count: root.isShown ? goods.count : 0
        columns: root.view.columns
        cellWidth: root.view.cellWidth
        cellHeight: root.view.cellHeight
        cellRects: root.hasSpotlight ? root.view.cellRects : []
        defaultCellPoint: root.hasSpotlight ? root.view.defaultCellPoint : Qt.point(0, 0)
        // A row more at either end, so that its pictures are there when it comes into sight.
        shownFrom: root.view.coarseY - root.y - y - rowHeight
        shownTo: shownFrom + root.view.height + 2 * rowHeight + root.view.coarseStep

        delegate: Loader {
            id: tile

            required property int cellIndex
            readonly property var cell: cells.getCellRect(cellIndex)
            readonly property rect place: cells.geometryOf(cell)
            readonly property QtObject good: root.revision >= 0 ? goods.get(cellIndex) : null

            x: place.x
            y: place.y
            width: place.width
            height: place.height
            sourceComponent: cell.type === 1 ? banner : card
        }
    }

    Component {
        id: card

        GoodCard {
            good: parent ? parent.good : null
            onClicked: traits.isPackage ? root.view.packageClicked(this, good) : root.view.itemClicked(this, good)
        }
    }

    Component {
        id: banner

        BannerTile {
            good: parent ? parent.good : null
            onClicked: root.view.bannerClicked(this, good)
        }
    }
}
