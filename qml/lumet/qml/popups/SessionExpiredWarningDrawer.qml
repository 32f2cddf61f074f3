import QtQuick 2.15
import "qrc:/components"
import "../blocks"

QuestionDrawer {
    property alias backgroundEffectSource: sheet.sourceItem

    question.text: qsTr("Do you still want to proceed with the order?")
    question.color: Style.lumet.cardText
    question.size: 42
    buttonColor: Glass.darkGrey
    buttonTextColor: Style.lumet.cardText
    leftInset: 20 * Style.scaleFactor
    rightInset: leftInset
    bottomInset: leftInset

    background: GlassPanel {
        id: sheet
        // It shows the screen without the shade, and white words need a darker ground than a light page gives.
        color: Glass.darkened
        borderWidth: 3 * Style.scaleFactor
        animate: true
        animationDuration: 10000
    }
}
