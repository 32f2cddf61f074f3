import QtQuick 2.15

// Tells the guest of goods that have sold out and left the order, where nothing else does. In the menu and the cart what
// is left of the order can be seen, if there is anything.
Item {
    id: root

    signal given(string text)

    function words() {
        return storage.basket.isEmpty
                ? qsTr("What was in your order is no longer available")
                : qsTr("Part of your order is no longer available and was taken out of it")
    }

    Connections {
        target: storage

        function onGoodsWithdrawn() {
            if (storage.basket.isEmpty || !machine.MENU_BROWSING)
                root.given(root.words())
        }
    }
}
