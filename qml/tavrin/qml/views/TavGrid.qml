import QtQuick 2.15
import "qrc:/components/base" as Base
import "../blocks"

// Centred rows of the objects in an array, without those that are disabled. The delegate has a size of its own and
// finds its object in `entry`, which is null for a moment when that has been deleted.
Item {
    id: root

    property var model: []
    property int columns: 1
    property alias verticalSpacing: rows.spacing
    property real horizontalSpacing: 0
    property Component delegate
    property alias displayMarginBeginning: rows.displayMarginBeginning
    property alias displayMarginEnd: rows.displayMarginEnd
    property alias bottomMargin: rows.bottomMargin
    property alias interactive: rows.interactive
    readonly property alias contentHeight: rows.contentHeight
    readonly property bool isScrolled: interactive && !rows.atYBeginning
    readonly property alias scrollBar: scrollBar

    function moveToIndex(index) {
        if (interactive)
            rows.moveToIndex(Math.floor(index / columns), ListView.Contain)
    }

    function rewind() {
        rows.positionViewAtBeginning()
    }

    Base.ListView {
        id: rows
        anchors.fill: parent
        model: Math.ceil(root.model.length / root.columns)
        interactive: contentHeight + bottomMargin > height
        clip: interactive

        delegate: Item {
            id: row

            readonly property int rowIndex: index

            width: root.width
            height: cells.height

            Row {
                id: cells

                // For delegates with a `nameText`
                readonly property real nameSize: Math.min(...Array.from(children,
                        cell => cell.item && cell.item.nameText ? cell.item.nameText.fittingSize : Infinity))

                anchors.horizontalCenter: parent.horizontalCenter
                spacing: root.horizontalSpacing

                Repeater {
                    model: root.columns

                    Loader {
                        readonly property int entryIndex: row.rowIndex * root.columns + index
                        readonly property QtObject entry: root.model[entryIndex] || null
                        readonly property real rowNameSize: cells.nameSize

                        active: entry !== null && entry.isEnabled !== false
                        visible: active
                        sourceComponent: root.delegate
                    }
                }
            }
        }
    }

    ScrollMark {
        id: scrollBar
        view: rows
        height: parent.height
        visible: false
    }
}
