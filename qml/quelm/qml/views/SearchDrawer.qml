import QtQuick 2.15
import QtQuick.Layouts 1.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../buttons"
import "../delegates"

Base.Drawer {
    id: root

    signal dishClicked(var dish)
    signal toBasket()

    function reset() {
        field.text = ""
    }

    padding: 0
    topPadding: 97.5 * Style.scaleFactor
    background: Rectangle { color: "white" }

    contentItem: ColumnLayout {
        enabled: root.isOpen
        spacing: 0

        Item {
            Layout.fillWidth: true
            Layout.fillHeight: true
            Layout.leftMargin: 71.25 * Style.scaleFactor
            Layout.rightMargin: 71.25 * Style.scaleFactor
            clip: true

            GridView {
                id: grid

                readonly property real spacing: 30 * Style.scaleFactor
                readonly property real cardWidth: cellWidth - spacing

                // Half a gap all round keeps the cards centred and their shadows whole.
                x: spacing / 2
                y: spacing / 2
                width: parent.width
                height: parent.height - y
                cellWidth: Math.floor(width / 3)
                cellHeight: cardWidth * 1.615 + spacing
                bottomMargin: 70 * Style.scaleFactor
                model: ShownItemsModel { source: storage.searchResults; withOpenCombos: false }

                delegate: OfferedDish {
                    width: grid.cardWidth
                    height: grid.cellHeight - grid.spacing
                    model: qtObject
                    onSelected: root.dishClicked(dish)
                }
            }

            Column {
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width
                spacing: 22.5 * Style.scaleFactor
                visible: grid.count === 0 && field.text !== ""

                Picture { source: "qrc:/quelm/img/not_found.png" }
                Caption { text: qsTr("Ничего не найдено"); size: 37.5 }
            }

            Fade { height: 100 * Style.scaleFactor }
        }

        SearchInputField {
            id: field
            Layout.alignment: Qt.AlignHCenter
            onTextChanged: text.length > 2 ? storage.searchByName(text) : storage.clearSearchResults()
        }

        KeyboardBlock {
            Layout.alignment: Qt.AlignHCenter
            Layout.margins: 52.5 * Style.scaleFactor
            onButtonClicked: field.text += letter
            onEraseClicked: field.text = field.text.slice(0, -1)
        }

        ControlBlock {
            Layout.fillWidth: true

            CancelButton {
                text: qsTr("Назад")
                onClicked: root.close()
            }

            PaymentButton {
                enabled: !storage.basket.isEmpty
                sum: storage.basket.sum
                amount: storage.basket.count
                onClicked: root.toBasket()
            }
        }
    }
}
