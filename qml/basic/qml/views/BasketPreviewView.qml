import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../delegates"

// The basket as a row of tiles. Its rectangles are in content coordinates.
Flickable {
    id: root

    readonly property int count: storage.basket.count
    property real spacing: 20 * Style.scaleFactor
    readonly property real delegateHeight: height
    readonly property real delegateWidth: delegateHeight - Style.cartPreviewProductCardInfoHeight
    readonly property real implicitDelegateHeight: implicitHeight
    readonly property real implicitDelegateWidth: implicitDelegateHeight - Style.cartPreviewProductCardInfoHeight
    readonly property real pitch: delegateWidth + spacing
    // With the places that are kept for goods still in flight.
    property int slotCount: 0

    signal dishRemoveClicked(int index)

    function scrollTo(x) {
        scroll.stop()
        scroll.to = Math.max(0, Math.min(x, contentWidth - width))
        scroll.start()
    }

    function moveAtIndex(index) {
        slotCount = Math.max(slotCount, index + 1)
        if (index * pitch + delegateWidth > contentX + width)
            scrollTo(index * pitch)
    }

    function moveAtLastIndex(offset = 0) {
        moveAtIndex(Math.max(0, count + offset))
    }

    function toLeft(index, part) {
        scrollTo(index * pitch - part * delegateWidth)
    }

    function toRight(index, part) {
        scrollTo(index * pitch + (1 + part) * delegateWidth - width)
    }

    function indexAt(x) {
        return x < 0 || x > contentWidth ? -1 : Math.floor(x / pitch)
    }

    function firstVisibleIndex() {
        return indexAt(Math.max(0, contentX))
    }

    function lastVisibleIndex() {
        return indexAt(Math.min(contentWidth, contentX + width))
    }

    function slotsFrom(x, count) {
        return Array.from({ length: count }, (_, i) => Qt.rect(x + i * pitch, 0, delegateWidth, delegateHeight))
    }

    function nItemGeometries(n, count) {
        return slotsFrom(n * pitch, count)
    }

    function nextItemGeometries(count) {
        return nItemGeometries(root.count, count)
    }

    function lastItemSlotGeometriesInVisibleArea(count) {
        return slotsFrom(contentX + width + spacing - count * pitch, count)
    }

    objectName: "basketPreview"
    implicitHeight: 275 * Style.scaleFactor
    contentWidth: Math.max(0, Math.max(count, slotCount) * pitch - spacing)
    flickableDirection: Flickable.HorizontalFlick
    interactive: contentWidth > width
    onMovementStarted: scroll.stop()

    Repeater {
        model: storage.basket

        Loader {
            x: index * root.pitch
            width: root.delegateWidth
            height: root.delegateHeight
            active: root.visible && x + 2 * root.pitch > root.contentX && x - root.pitch < root.contentX + root.width

            sourceComponent: CartPreviewProductCard {
                product: model.qtObject || null
                onRemoveClicked: root.dishRemoveClicked(index)
            }
        }
    }

    RowScrollBar {
        parent: root
        y: root.height + 10 * Style.scaleFactor
        width: root.width
        view: root
    }

    NumberAnimation {
        id: scroll
        target: root
        property: "contentX"
        duration: 500
        easing.type: Easing.OutExpo
    }

    Connections {
        target: storage.basket
        function onGoodAdded() { root.moveAtLastIndex(-1) }
        function onRowsRemoved() { root.slotCount = 0 }
    }
}
