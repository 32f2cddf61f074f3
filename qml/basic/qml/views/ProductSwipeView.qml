import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// Pages sideways through the slots of a combo.
Base.ThreeInOneLoader {
    id: root

    property int columns: 4
    property int rows: 0
    property real horizontalSpacing: 16 * Style.scaleFactor
    property real verticalSpacing: 16 * Style.scaleFactor
    property real additionalCellWidth: 0
    property real additionalCellHeight: 64 * Style.scaleFactor
    property real implicitHeaderHeight: 60 * Style.scaleFactor

    readonly property real columnWidth: (width - additionalCellWidth) / columns
    readonly property real cellWidth: columns > 0 ? columnWidth : cellHeight * 5 / 7
    readonly property real cellHeight: rows > 0 ? (height - additionalCellHeight) / rows : columnWidth * 7 / 5

    signal productClicked(var product, rect sourceRect, rect destRect, Item item, var callback)
    signal setupClicked(var product, rect sourceRect, rect destRect, Item item, var callback)

    implicitHeight: 2 * cellHeight + additionalCellHeight + implicitHeaderHeight
    isHorizontal: true

    component_1: PackageGroupView {
        cellWidth: Math.max(1, Math.floor(root.cellWidth))
        horizontalSpacing: root.horizontalSpacing
        verticalSpacing: root.verticalSpacing
        implicitHeaderHeight: root.implicitHeaderHeight
        onProductClicked: root.productClicked(product, sourceRect, destRect, item, callback)
        onSetupClicked: root.setupClicked(product, sourceRect, destRect, item, callback)
    }
}
