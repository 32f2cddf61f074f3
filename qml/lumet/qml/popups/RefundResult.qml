import QtQuick 2.15
import "../blocks"

RefundDialogue {
    id: root

    property alias title: title.text
    property alias text: explanation.text

    signal next()

    Gap { size: 100 }
    Caption { id: title; size: 40; color: "white" }
    Gap { size: 30 }
    Caption { id: explanation; size: 20; markup: true; color: "white" }
    Gap { size: 70 }

    SmallButton {
        text: qsTr("Ok")
        onClicked: root.next()
    }

    Gap { size: 80 }
}
