import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../buttons"

Base.KeyGrid {
    signal buttonClicked(string letter)
    signal eraseClicked()

    layout: ["Й Ц У К Е Н Г Ш Щ З Х", "Ф Ы В А П Р О Л Д Ж Э", "Я Ч С М И Т Ь Б Ю erase", "space"]
    spans: ({ erase: 2, space: 11 })
    keyWidth: 67.5 * Style.scaleFactor
    keyHeight: 94 * Style.scaleFactor
    spacing: 20 * Style.scaleFactor
    columnSpacing: 12 * Style.scaleFactor
    onKeyClicked: key === "erase" ? eraseClicked() : buttonClicked(key === "space" ? " " : key)

    delegate: KeyboardButton {
        text: key === "erase" ? "" : key === "space" ? qsTr("Пробел") : key
        textSize: key === "space" ? 45 : 40
        icon.source: key === "erase" ? "qrc:/quelm/img/backspace.svg" : ""
    }
}
