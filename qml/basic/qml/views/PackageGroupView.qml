import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "../blocks"
import "../delegates"

// The dishes of one slot of a combo, as a grid under the slot's name.
CardGrid {
    id: root

    property QtObject group
    property real implicitHeaderHeight: 60 * Style.scaleFactor

    // The host calls `callback` once the guest has taken the dish; that of a setup with whether it was saved.
    signal productClicked(var product, rect sourceRect, rect destRect, Item item, var callback)
    signal setupClicked(var product, rect sourceRect, rect destRect, Item item, var callback)

    function callBasingDish() {
        forceLayout()
        const cell = itemAtIndex(dishes.indexOf(dishes.firstOffered()))
        if (cell)
            cell.choose()
    }

    function selectBasingDish() {
        dishes.firstOffered().select()
    }

    topMargin: implicitHeaderHeight + 16 * Style.scaleFactor
    onGroupChanged: toDefaultState()

    model: ComboDishesModel {
        id: dishes
        group: root.group
    }

    delegate: CardCell {
        id: cell

        function choose() {
            const dish = card.product
            const place = root.cardRect(cell)
            if (card.selected)
                root.setupClicked(dish, place, place, card, saved => saved || dish.restoreState())
            else
                root.productClicked(dish, place, place, card, () => dish.select())
        }

        ComboChoiceCard {
            id: card
            anchors.fill: parent
            group: root.group
            onClicked: cell.choose()
        }
    }

    Rectangle {
        parent: root
        width: root.width
        height: root.implicitHeaderHeight + 8 * Style.scaleFactor

        gradient: Gradient {
            GradientStop { position: 0.7; color: Style.background }
            GradientStop { position: 1; color: Qt.rgba(Style.background.r, Style.background.g, Style.background.b, 0) }
        }

        CardText {
            anchors.fill: parent
            text: root.group ? root.group.name : ""
            size: 25
            font.weight: Font.Medium
            color: Style.backgroundOn
            maximumLineCount: 1
        }
    }
}
