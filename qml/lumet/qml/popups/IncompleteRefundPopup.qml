import QtQuick 2.15

RefundResult {
    title: qsTr("No refund issued")
    text: qsTr("Check the card you are using<br>or contact your administrator")
}
