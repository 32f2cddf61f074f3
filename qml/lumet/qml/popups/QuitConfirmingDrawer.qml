import QtQuick 2.15
import "qrc:/components"
import "../blocks"

QuestionDrawer {
    question.text: qsTr("Are you sure you want to cancel the order?")
    question.color: Style.lumet.textColor
    buttonColor: Style.lumet.backgroundColor
    buttonTextColor: Style.lumet.textColor
    bottomInset: -20 * Style.scaleFactor
    background: Rectangle { radius: 20 * Style.scaleFactor }
}
