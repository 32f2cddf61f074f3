import QtQuick 2.15
import ".."

RefundResultPage {
    // Then nobody is to be asked to return it once more.
    property bool isMoneyReturned: false

    picture: "qrc:/quelm/img/disabledMonets.png"
    title: "Ой, ошибка"
    advice: isMoneyReturned ? "Деньги возвращены, но возврат не оформлен.\nПожалуйста, обратитесь к кассиру"
                            : "Пожалуйста, повторите операцию\nснова или обратитесь к кассиру"
    buttonColor: Look.dark
}
