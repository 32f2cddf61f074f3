import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// What the menu page asks of a swiper, whatever its pages are. Rectangles are in the swiper's coordinates.
Base.ThreeInOneLoader {
    id: root

    property real horizontalSpacing: 24 * Style.scaleFactor
    property real verticalSpacing: 24 * Style.scaleFactor
    property int columns: 3
    property real displayMarginBeginning: 0
    property real bottomViewMargin: 0

    signal dishClicked(var product, rect sourceRect, rect destRect, Item item)
    signal dishQuickAddClicked(var product, rect sourceRect, rect destRect, Item item)
    signal packageClicked(var product, rect sourceRect, rect destRect, Item item)
    signal groupClicked(var group, int index)

    function updateData() {
        currentItem.updateData()
    }
}
