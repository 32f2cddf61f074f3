import QtQuick 2.15
import "qrc:/components"
import ".."
import "../blocks"
import "../buttons"
import "../views"

Rectangle {
    id: root

    property int attemptsLeft: 4
    property bool isError: false

    signal back()
    signal next(string code)

    component Line: Text {
        width: parent.width
        textFormat: Text.PlainText
        font.pointSize: 20 * Style.fontScaleFactor
        horizontalAlignment: Text.AlignHCenter
    }

    objectName: "enterCodePage"
    color: "white"

    Column {
        id: column

        y: 80 * Style.scaleFactor
        width: parent.width
        spacing: 48 * Style.scaleFactor

        Line { text: "Введите код возврата"; font.pointSize: 36 * Style.fontScaleFactor; font.bold: true }
        Line { text: "Пожалуйста, введите код подтверждения\n возврата средств, полученный от кассира" }

        Line {
            visible: root.attemptsLeft < 4
            text: "%1количество попыток ввода: %2".arg(root.isError ? "Введённый код не верен, " : "").arg(root.attemptsLeft)
            color: root.isError ? Look.error : "black"
        }

        InputNumberView {
            id: input
            anchors.horizontalCenter: parent.horizontalCenter
            width: root.width / 2
            height: 120 * Style.scaleFactor
            hint: "Код"
            formattedText: number
            isError: root.isError
            onNumberChanged: root.isError = false
        }
    }

    NumpadView {
        anchors.horizontalCenter: parent.horizontalCenter
        y: column.y + column.height + column.spacing
        // The texts are sized in points, and may leave less room than that.
        diagonal: Math.max(0, Math.min(800 * Style.scaleFactor, (bar.y - y - rowSpacing) * 5 / 4))
        onNumClicked: if (input.number.length < 10) input.number += text
        onNumRemoved: input.number = input.number.slice(0, -1)
        onAllNumRemoved: input.number = ""
    }

    ControlBlock {
        id: bar

        anchors.bottom: parent.bottom
        width: parent.width

        CancelButton {
            text: qsTr("Не хочу")
            onClicked: root.back()
        }

        CancelButton {
            width: bar.availableWidth * 0.7 - parent.spacing
            enabled: input.number !== "" && root.attemptsLeft > 0 && !root.isError
            text: qsTr("Готово")
            onClicked: root.next(input.number)
        }
    }
}
