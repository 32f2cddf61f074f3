import QtQuick 2.15
import "qrc:/components"
import "../blocks"

QuestionPopup {
    id: root

    property alias message: question.text

    width: 1000 * Style.tavrin.scaleFactor
    height: 447 * Style.tavrin.scaleFactor
    radius: 24 * Style.tavrin.scaleFactor
    borderWidth: 0

    Title {
        id: question
        x: 45 * Style.tavrin.scaleFactor
        y: 20 * Style.tavrin.scaleFactor
        width: parent.width - 2 * x
        height: no.y - y
    }

    Pill {
        id: no
        objectName: "noButton"
        x: question.x
        y: parent.height - height - 60 * Style.tavrin.scaleFactor
        secondary: true
        text: qsTr("No")
        onClicked: root.answer(root.noHandler)
    }

    Pill {
        objectName: "yesButton"
        x: parent.width - width - no.x
        y: no.y
        text: qsTr("Yes")
        onClicked: root.answer(root.yesHandler)
    }
}
