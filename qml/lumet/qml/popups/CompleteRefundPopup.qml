import QtQuick 2.15

RefundResult {
    title: qsTr("Refund was successfully completed")
    text: qsTr("The money will be returned to the used <br> card within 7 days")
}
