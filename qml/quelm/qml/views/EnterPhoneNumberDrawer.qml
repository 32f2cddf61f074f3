import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../blocks"
import "../buttons"

Base.Drawer {
    id: root

    property string digits
    readonly property bool isComplete: digits.length === 10

    signal back()
    signal next(string number)

    function clear() {
        digits = ""
    }

    function press(key) {
        if (key === "C")
            clear()
        else if (key === "<")
            digits = digits.slice(0, -1)
        else if (!isComplete)
            digits += key
    }

    function formattedNumber() {
        const piece = (from, to, pattern) => digits.length > from ? pattern.arg(digits.slice(from, to)) : ""
        return "+7" + piece(0, 3, " (%1)") + piece(3, 6, " %1") + piece(6, 8, "-%1") + piece(8, 10, "-%1")
    }

    padding: 0
    topPadding: 100 * Style.scaleFactor

    background: Base.RoundedRectangle {
        leftTopRadius: 30 * Style.scaleFactor
        rightTopRadius: leftTopRadius
    }

    contentItem: Column {
        Caption { text: qsTr("Укажите свой номер"); size: 56.25; font.weight: Font.ExtraBold }
        Gap { size: 37.5 }
        Caption { text: qsTr("Мы пришлём смс, как только ваш<br>заказ будет готов"); markup: true; size: 28.125 }
        Gap { size: 60 }

        Rectangle {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 550 * Style.scaleFactor
            height: number.height
            radius: 22.5 * Style.scaleFactor
            color: Look.field

            Column {
                id: number
                padding: 8 * Style.scaleFactor
                leftPadding: 20 * Style.scaleFactor

                BodyText { text: qsTr("Телефон"); size: 22.5; color: Look.hint }
                BodyText { text: root.formattedNumber(); size: 28.125 }
            }
        }

        Gap { size: 60 }

        Base.KeyGrid {
            anchors.horizontalCenter: parent.horizontalCenter
            layout: ["1 2 3", "4 5 6", "7 8 9", "C 0 <"]
            keyWidth: 132 * Style.scaleFactor
            keyHeight: keyWidth
            spacing: 37.5 * Style.scaleFactor
            columnSpacing: 46.5 * Style.scaleFactor
            onKeyClicked: root.press(key)

            delegate: FlatButton {
                radius: 15 * Style.scaleFactor
                color: key === "C" || key === "<" ? Look.editKey : Look.faint
                text: key
                textSize: 56.25
            }
        }

        Gap { size: 80 }

        ControlBlock {
            width: parent.width
            enabled: root.isOpen

            CancelButton {
                text: qsTr("Не хочу")
                onClicked: root.back()
            }

            CancelButton {
                width: 600 * Style.scaleFactor
                enabled: root.isComplete
                color: Look.accent
                text: qsTr("Жду!")
                onClicked: root.next("+7" + root.digits)
            }
        }
    }
}
