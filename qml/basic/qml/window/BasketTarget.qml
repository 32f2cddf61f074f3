import QtQuick 2.15
import "qrc:/components"

// Where goods fly to on the menu page.
QtObject {
    required property Item menuPage
    // Whoever shows the basket preview: the floating footer or the page itself
    readonly property Item holder: menuPage.floatingFooter || menuPage
    // The guest has folded the preview, so the goods vanish into its button.
    readonly property bool isFolded: holder.basketPreviewHiddenByUser

    // Makes room for that many goods, and returns their rectangles.
    function reserve(count) {
        if (isFolded) {
            const button = menuPage.getCartPreviewButtonGeometry()
            const height = button.height / Style.productCardAspectRatio
            return [Qt.rect(button.x, button.y - height / 2, button.width, height)]
        }
        let slots = menuPage.nextBasketPreviewItemGeometries(count, true)
        const last = slots[slots.length - 1]
        if (last.x + last.width > menuPage.width) {
            menuPage.moveBasketPreviewAtLastIndex(count - 1)
            slots = menuPage.lastBasketPreviewItemSlotGeometriesInVisibleArea(count, true)
        }
        holder.basketPreviewHiddenLogically = false
        return slots
    }

    // After goods that never arrived
    function release() {
        holder.basketPreviewHiddenLogically = storage.basket.isEmpty
    }
}
