import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../blocks"
import "../buttons"
import "../delegates"

T.Page {
    id: root

    // The guest has asked to pay, and the back office has yet to price the basket.
    property bool waitsForPrices: false

    signal back()
    signal next()
    signal relatedDishSelected(var dish)

    function decrease(line) {
        if (line.amount > 1) {
            line.decreaseAmount()
            return
        }
        line.remove()
        if (storage.basket.isEmpty)
            back()
    }

    background: Rectangle { color: "white" }

    footer: LowControlBlock {
        CancelButton {
            objectName: "backButton"
            width: 335.6 * Style.fontScaleFactor
            height: parent.height
            radius: height / 2
            color: Look.dark
            textSize: 36
            text: qsTr("Отменить")
            onClicked: root.back()
        }

        AddDishToBasketButton {
            objectName: "nextButton"
            width: 564 * Style.fontScaleFactor
            height: parent.height
            radius: height / 2
            enabled: !storage.basket.isEmpty && !root.waitsForPrices
            textSize: 36
            sum: storage.basket.sum
            text: machine.getPreorder ? qsTr("Заказать") : qsTr("Оплатить")
            onClicked: root.next()
        }
    }

    BodyText {
        x: 90 * Style.scaleFactor
        height: 182 * Style.scaleFactor
        text: qsTr("Проверьте свой заказ")
        font.pixelSize: 56.25 * Style.scaleFactor
        font.weight: Font.DemiBold
        verticalAlignment: Text.AlignBottom
    }

    Item {
        id: lines

        x: 75 * Style.scaleFactor
        y: 240 * Style.scaleFactor
        width: root.width - 2 * x
        height: Math.min(list.topMargin + list.contentHeight, list.height)
        clip: true

        ListView {
            id: list

            // Not the height of its frame, which follows the lines that are made for this height.
            x: 4 * Style.scaleFactor
            width: parent.width - 2 * x
            height: (related.visible ? 800 : 1450) * Style.scaleFactor
            topMargin: 15 * Style.scaleFactor
            spacing: 50 * Style.scaleFactor
            boundsBehavior: Flickable.StopAtBounds
            model: storage.basket
            // Not a margin, which positionViewAtEnd() would leave out.
            footer: Gap { size: 55 }

            delegate: BasketDishDelegate {
                width: list.width
                dish: model.qtObject || null
                enabled: dish !== null // a line that has just gone is still there for a moment
                onIncreaseClicked: dish.increaseAmount()
                onDecreaseClicked: root.decrease(dish)
            }
        }

        Fade { height: 30 * Style.scaleFactor; atTop: true; visible: !list.atYBeginning }
        Fade { height: 75 * Style.scaleFactor; visible: !list.atYEnd }
    }

    Base.ScanHint {
        anchors.centerIn: parent
        visible: storage.basket.isEmpty
        color: "black"
    }

    ScrollMark {
        y: lines.y + list.topMargin
        height: lines.height - 70 * Style.scaleFactor
        view: list
    }

    Column {
        id: related

        x: 80 * Style.scaleFactor
        y: lines.y + lines.height - 20 * Style.scaleFactor
        width: root.width - 2 * x
        topPadding: 20 * Style.scaleFactor
        spacing: 37 * Style.scaleFactor
        visible: relatedDishes.count > 0

        BodyText { text: qsTr("Добавить к заказу?"); size: 45; font.weight: Font.DemiBold }

        ListView {
            objectName: "relatedDishes"
            width: parent.width
            height: 460 * Style.scaleFactor
            orientation: ListView.Horizontal
            spacing: 40 * Style.scaleFactor
            displayMarginBeginning: related.x
            displayMarginEnd: related.x

            model: ShownItemsModel {
                id: relatedDishes
                source: storage.basket.relatedProducts
                withOpenCombos: false
            }

            delegate: OfferedDish {
                model: qtObject
                onSelected: root.relatedDishSelected(dish)
            }
        }
    }

    // What was scanned or offered here must be seen, also in a long list.
    Connections {
        target: storage.basket
        function onGoodAdded() { if (root.visible) Qt.callLater(list.positionViewAtEnd) }
    }
}
