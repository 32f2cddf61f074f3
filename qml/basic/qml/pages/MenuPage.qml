import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../views"

// The categories on the left and the goods of one of them on the right. Rectangles are in the page's coordinates.
BrowsingPage {
    id: root

    // The window's footer, which takes the place of the page's own in the mode "singleFooter".
    property Item floatingFooter
    property real floatingFooterMargin: 0

    // The categories that the guest left for one of their children.
    property var backGroupList: []
    property int backGroupCount: 0
    property bool basketPreviewHiddenByUser: false
    property bool basketPreviewHiddenLogically: true
    readonly property bool basketPreviewVisible: !basketPreviewHiddenLogically && !basketPreviewHiddenByUser

    readonly property Item footerInUse: !hasOwnFooter && floatingFooter ? floatingFooter : footer
    readonly property Item footerBasketPreviewView: footerInUse.basketPreviewView
    readonly property real floatingFooterRoom: footerInUse === footer ? 0 : floatingFooter.height + floatingFooterMargin

    signal next()
    signal dishClicked(var product, rect sourceRect, rect destRect, Item item)
    signal dishQuickAddClicked(var product, rect sourceRect, rect destRect, Item item)
    signal packageClicked(var product, rect sourceRect, rect destRect, Item item)
    signal productRemoveClicked(var product)

    // Nothing of the last guest's choices stays.
    function reset() {
        categories.reset()
        backGroupList = []
        backGroupCount = 0
        basketPreviewHiddenByUser = settings.cartPreviewMode === "hide" || settings.cartPreviewMode === "alwaysHide"
        basketPreviewHiddenLogically = storage.basket.isEmpty
    }

    function updateData() {
        products.item.updateData()
    }

    function setSelectedCategoryIndex(index, force) {
        const group = storage.mainMenu.get(index)
        if (group)
            setSelectedCategoryUid(group.uuid, force)
    }

    function setSelectedCategoryUid(uid, force) {
        const group = findGroup(storage.mainMenu, uid)
        if (group && (force || group !== products.item.currentItem.group))
            showGroup(group)
        products.item.currentItem.toDefaultState()
    }

    // A banner may also lead to a child category.
    function findGroup(groups, uid) {
        const all = groups.toVarArray()
        return all.find(group => group.uuid === uid)
            || all.map(group => findGroup(group.childGroups, uid)).find(Boolean)
    }

    function showGroup(group) {
        const top = storage.mainMenu.contains(group) ? group
                  : storage.mainMenu.toVarArray().reverse().find(entry => findGroup(entry.childGroups, group.uuid))
        if (top)
            categories.currentIndex = categories.selectedIndex = storage.mainMenu.indexOf(top)
        products.item.nextItem.group = group
        products.item.nextItem.toDefaultState()
        products.item.next()
        updateData()
    }

    function openChildGroup(group) {
        backGroupList = backGroupList.concat(products.item.currentItem.group)
        ++backGroupCount
        showGroup(group)
    }

    function report(signalOfPage, product, sourceRect, destRect, item) {
        signalOfPage(product, products.mapToItem(root, sourceRect), products.mapToItem(root, destRect), item)
    }

    // Where slots of the preview are once it is unfolded, which it may not be yet.
    function mapPreviewSlots(slots) {
        const view = footerBasketPreviewView
        const left = view.contentItem.mapToItem(root, 0, 0).x
        const bottom = footerInUse.mapToItem(root, 0, footerInUse.height).y - (120 + 22.5) * Style.scaleFactor
        return slots.map(slot => Qt.rect(left + slot.x, bottom - slot.height, slot.width, slot.height))
    }

    function nextBasketPreviewItemGeometries(count) {
        return mapPreviewSlots(footerBasketPreviewView.nextItemGeometries(count))
    }

    function nBasketPreviewItemGeometries(n, count) {
        return mapPreviewSlots(footerBasketPreviewView.nItemGeometries(n, count))
    }

    function lastBasketPreviewItemSlotGeometriesInVisibleArea(count) {
        return mapPreviewSlots(footerBasketPreviewView.lastItemSlotGeometriesInVisibleArea(count))
    }

    function moveBasketPreviewAtLastIndex(offset) {
        footerBasketPreviewView.moveAtLastIndex(offset)
    }

    function moveBasketPreviewAtIndex(index) {
        footerBasketPreviewView.moveAtIndex(index)
    }

    function getCartPreviewButtonGeometry() {
        return footerInUse.mapToItem(root, footerInUse.getCartPreviewButtonGeometry())
    }

    footer: MenuFooter {
        width: root.width
        isExpanded: root.basketPreviewVisible
        backText: settings.startPageType !== "no" ? qsTr("Back") : qsTr("Cancel")
        // The kiosk's mode has no change signal; `visible` has it read again for each guest.
        nextText: visible && machine.getPreorder ? qsTr("Place order") : qsTr("Pay")
        totalText: qsTr("Total products") + ": " + storage.basket.totalAmount
        onCartPreviewClicked: root.basketPreviewHiddenByUser = !root.basketPreviewHiddenByUser
        onProductRemoveClicked: root.productRemoveClicked(product)
        onBack: root.back()
        onNext: root.next()
    }

    CategoryView {
        id: categories
        x: 40 * Style.scaleFactor
        width: 200 * Style.scaleFactor
        height: parent.height - root.floatingFooterRoom
        model: storage.mainMenu
        version: storage.mainMenu.count > 5 ? 1 : 2
        displayMarginBeginning: version === 1 ? 64 * Style.scaleFactor : 0
        bottomMargin: (version === 1 ? 64 : 16) * Style.scaleFactor
        preferredPathItemCount: version === 2 ? 12 : root.footerInUse.isExpanded ? 5 : 7
        onCategoryClicked: root.setSelectedCategoryIndex(index, root.backGroupCount > 0)
        onCategoryClickedByUid: root.setSelectedCategoryUid(uid, root.backGroupCount > 0)
    }

    Loader {
        id: products
        objectName: "products"
        anchors.fill: parent
        anchors.leftMargin: categories.x + categories.width + 40 * Style.scaleFactor
        anchors.rightMargin: 40 * Style.scaleFactor
        sourceComponent: settings.menuProductListType === "threeInOneWithGroups" ? swiperWithChildren : plainSwiper
    }

    Component {
        id: plainSwiper

        ProductViewSwiper {
            displayMarginBeginning: 80 * Style.scaleFactor
            bottomViewMargin: root.floatingFooterRoom
        }
    }

    Component {
        id: swiperWithChildren

        ProductViewSwiperWithOpenChildGroups {
            displayMarginBeginning: 80 * Style.scaleFactor
            bottomViewMargin: root.floatingFooterRoom
        }
    }

    Connections {
        target: products.item
        function onDishClicked(product, from, to, item) { root.report(root.dishClicked, product, from, to, item) }
        function onDishQuickAddClicked(product, from, to, item) { root.report(root.dishQuickAddClicked, product, from, to, item) }
        function onPackageClicked(product, from, to, item) { root.report(root.packageClicked, product, from, to, item) }
        function onGroupClicked(group) { root.openChildGroup(group) }
    }

    Connections {
        target: storage.basket
        function onCountChanged() { root.basketPreviewHiddenLogically = storage.basket.isEmpty }
    }

    Component.onCompleted: reset()
}
