import QtQuick 2.15
import "../delegates"

// The slots of a combo, one under the other. The current one is expanded, and the next one follows each choice.
Flickable {
    id: root

    // The combo's list of groups.
    property alias model: slots.model
    property int currentIndex: 0
    property bool animated: true

    // The callbacks return where the slot's picture will be once the list has moved on.
    signal productClicked(var product, rect sourceRect, rect destRect, Item item, var callback)
    signal setupClicked(var product, rect sourceRect, rect destRect, Item item, var callback)

    function callBasingDish() {
        slots.itemAt(0).callBasingDish()
    }

    function selectBasingDish() {
        slots.itemAt(0).selectBasingDish()
        moveOn(0)
    }

    function getCurrentItemGeometry() {
        const slot = slots.itemAt(Math.min(currentIndex, slots.count - 1))
        return slot.mapToItem(root, slot.getHeaderImageGeometry())
    }

    // Where the slot will begin when all have their heights.
    function settledY(index) {
        return index > 0 ? settledY(index - 1) + slots.itemAt(index - 1).fullHeight : 0
    }

    // Brings a slot to the top, as far as there is something below to scroll to. Returns where its picture will be.
    function scrollTo(index) {
        scroll.stop()
        scroll.to = Math.max(0, Math.min(settledY(index), settledY(slots.count) - height))
        scroll.start()
        const picture = slots.itemAt(index).getHeaderImageGeometry()
        return Qt.rect(picture.x, picture.y + settledY(index) - scroll.to, picture.width, picture.height)
    }

    function moveOn(index) {
        currentIndex = index + 1
        return scrollTo(index)
    }

    function report(signalOfList, slot, product, sourceRect, destRect, item, callback) {
        signalOfList(product, slot.mapToItem(root, sourceRect), slot.mapToItem(root, destRect), item, answer => {
            callback(answer)
            return moveOn(slot.number - 1)
        })
    }

    contentHeight: column.height
    flickableDirection: Flickable.VerticalFlick
    interactive: contentHeight > height
    clip: true
    onMovementStarted: scroll.stop()

    onModelChanged: {
        scroll.stop()
        currentIndex = 0
        contentY = 0
    }

    Column {
        id: column

        Repeater {
            id: slots

            ExpandablePackageDelegate {
                id: slot
                width: root.width
                group: qtObject
                number: index + 1
                expanded: index === root.currentIndex
                animated: root.animated
                onProductClicked: root.report(root.productClicked, slot, product, sourceRect, destRect, item, callback)
                onSetupClicked: root.report(root.setupClicked, slot, product, sourceRect, destRect, item, callback)
                onSelectClicked: {
                    root.currentIndex = index
                    root.scrollTo(index)
                }
            }
        }
    }

    NumberAnimation {
        id: scroll
        target: root
        property: "contentY"
        duration: 600
        easing.type: Easing.OutCubic
    }
}
