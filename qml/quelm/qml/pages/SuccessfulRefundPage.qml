import QtQuick 2.15
import ".."

RefundResultPage {
    picture: "qrc:/quelm/img/koshelek.png"
    title: "Успешный возврат!"
    advice: "Скоро средства вернутся\nна вашу карту"
    buttonColor: Look.accent
}
