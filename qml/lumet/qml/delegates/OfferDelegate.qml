import QtQuick 2.15
import "qrc:/components"
import "../blocks"

Tile {
    id: root

    required property url imageSource
    required property string name
    property real price: 0
    property bool isSelected: false

    padding: 10 * Style.scaleFactor
    pressDuration: 125

    background: ChoiceBackground {
        imageSource: root.imageSource
        isChosen: root.isSelected
        chosenColor: "#6000FF00"
        chosenBorderColor: "green"
    }

    contentItem: CardTexts {
        name: root.name
        note: (root.isSelected ? qsTr("Selected") : qsTr("Choose")) + (root.price > 0 ? " · " + Style.price(root.price) : "")
    }
}
