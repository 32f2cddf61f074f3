import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// The options of a group as a row of cards.
Item {
    id: root

    property alias model: cards.model
    readonly property alias view: view
    property bool autoselectNextGroupEnabled: false

    signal selectNextGroup()

    function advise() {
        for (let i = 0; i < cards.count; ++i)
            cards.itemAt(i).advise()
    }

    // The option may be at its own limit, or its group may be full.
    function addOne(card, modifier) {
        const movesOn = autoselectNextGroupEnabled
        const before = modifier.amount
        modifier.increaseAmount()
        if (modifier.amount === before)
            card.refuse()
        else if (movesOn)
            selectNextGroup()
    }

    implicitHeight: 320 * Style.scaleFactor
    onModelChanged: view.contentX = 0

    Flickable {
        id: view

        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        width: Math.min(root.width, contentWidth)
        height: root.implicitHeight
        contentWidth: row.width
        interactive: contentWidth > width
        flickableDirection: Flickable.HorizontalFlick

        Row {
            id: row

            spacing: 20 * Style.scaleFactor

            Repeater {
                id: cards

                ModifierCard {
                    id: card

                    required property var model
                    readonly property QtObject modifier: model.qtObject

                    imageSource: modifier ? Style.mediaImage(modifier.imageId) : ""
                    name: modifier ? modifier.name : ""
                    price: modifier ? Style.price(modifier.price) : ""
                    amount: modifier ? modifier.amount : 0
                    maxAmount: modifier ? modifier.maximumAmount : 0
                    onPlusClicked: root.addOne(card, modifier)
                    onMinusClicked: modifier.decreaseAmount()
                }
            }
        }
    }
}
