import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../delegates"
import "../views"

// The start page that shows the menu's categories as tiles.
BrowsingPage {
    id: root

    // The position in the main menu.
    signal categoryClicked(int index)

    function reset() {
        grid.toDefaultState()
    }

    footer: ButtonBar {
        width: root.width
        backButton.text: qsTr("Cancel")
        onBack: root.back()
    }

    CardGrid {
        id: grid
        anchors.fill: parent
        anchors.leftMargin: 4 * Style.scaleFactor
        anchors.rightMargin: 4 * Style.scaleFactor
        horizontalSpacing: 32 * Style.scaleFactor
        verticalSpacing: 24 * Style.scaleFactor
        displayMarginBeginning: 80 * Style.scaleFactor
        bottomMargin: root.hasOwnFooter ? 0 : 140 * Style.scaleFactor

        model: OfferedModel {
            source: storage.mainMenu
        }

        delegate: CardCell {
            ProductCard {
                objectName: "category"
                anchors.fill: parent
                available: true
                nameSize: 24
                onClicked: root.categoryClicked(storage.mainMenu.indexOf(product))
            }
        }
    }
}
