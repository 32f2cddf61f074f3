import QtQuick 2.15

// Tells the guest of goods that have left the order where nothing else does. In the menu and the cart what is left of the
// order can be seen, if there is anything.
Item {
    id: root

    signal given(string text)

    Connections {
        target: storage

        function onGoodsWithdrawn() {
            if (storage.basket.isEmpty)
                root.given(qsTr("What was in your order is no longer available"))
            else if (!machine.MENU_BROWSING)
                root.given(qsTr("Part of your order is no longer available and was taken out of it"))
        }
    }
}
