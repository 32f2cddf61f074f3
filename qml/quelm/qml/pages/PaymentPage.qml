import QtQuick 2.15
import ".."
import "../blocks"

Rectangle {
    id: root

    property real sum: 0
    // The card terminal is putting itself right after a failure.
    property bool awaitsDevice: false

    color: "white"

    Column {
        width: parent.width

        Gap { size: 280 }
        Picture { source: "qrc:/quelm/img/coin.png" }
        Gap { size: 120 }
        Caption { text: Look.price(root.sum); size: 90; font.weight: Font.DemiBold }
        Gap { size: 55 }

        Caption {
            text: root.awaitsDevice ? qsTr("Пожалуйста, подождите")
                    : qsTr("Для оплаты вставьте<br>или приложите банковскую<br>карту к терминалу ниже")
            markup: true
            size: 53
            font.weight: Font.DemiBold
        }

        Gap { size: 122 }
        Picture { source: "qrc:/quelm/img/credit_card_types.png"; visible: !root.awaitsDevice }
    }
}
