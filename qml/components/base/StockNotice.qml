import QtQuick 2.15

// Tells the guest which goods have sold out and left the order.
Item {
    id: root

    property var goods: []
    // The last notice is still on the screen, and the next one replaces it.
    property bool isUnread: false

    signal given(string text)

    function words() {
        return storage.basket.isEmpty
                ? qsTr("What was in your order is no longer available")
                : qsTr("Part of your order is no longer available and was taken out of it") + ": " + goods.join(", ")
    }

    Connections {
        target: storage

        function onGoodsWithdrawn(names) {
            root.goods = root.isUnread ? root.goods.concat(names) : names
            root.given(root.words())
        }
    }
}
