import QtQuick 2.15
import "../blocks"

Rectangle {
    color: "white"

    Column {
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width

        Image { anchors.horizontalCenter: parent.horizontalCenter; source: "qrc:/quelm/img/monets.png" }
        Gap { size: 128 }
        Caption { text: "Для возврата средств\nприложите банковскую карту\nк терминалу ниже"; size: 40; font.bold: true }
        Gap { size: 48 }
        Caption { text: "Прикладывайте ту карту, с которой\n был оплачен заказ"; size: 29 }
        Gap { size: 128 }
        Image { anchors.horizontalCenter: parent.horizontalCenter; source: "qrc:/quelm/img/paymentCards.png" }
    }
}
