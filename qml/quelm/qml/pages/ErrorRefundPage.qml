import QtQuick 2.15
import ".."

RefundResultPage {
    picture: "qrc:/quelm/img/disabledMonets.png"
    title: "Ой, ошибка"
    advice: "Пожалуйста, повторите операцию\nснова или обратитесь к кассиру"
    buttonColor: Look.dark
}
