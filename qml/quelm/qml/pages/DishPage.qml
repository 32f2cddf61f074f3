import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"
import "../buttons"
import "../views"

T.Page {
    id: root

    // Null once another draft has taken its place
    property QtObject dish: storage.activeGood
    property bool scannedDish: false

    signal back()
    signal dishAdded()

    function foodValue(name) {
        return Math.round(dish && dish[name] || 0)
    }

    objectName: "dishPage"
    background: Rectangle { color: "white" }

    contentItem: Flickable {
        id: view

        contentHeight: picture.height + details.height
        boundsBehavior: Flickable.StopAtBounds
        clip: true

        DishPicture {
            id: picture
            width: root.width
            height: 860 * Style.scaleFactor
            radius: 0
            good: root.dish
        }

        Column {
            id: details

            x: 80 * Style.scaleFactor
            y: picture.height
            width: root.width - 2 * x
            topPadding: 52 * Style.scaleFactor
            bottomPadding: 52 * Style.scaleFactor

            BodyText {
                width: parent.width
                text: root.dish ? root.dish.name : ""
                size: 68
                font.weight: Font.DemiBold
                wrapMode: Text.Wrap
                maximumLineCount: 2
                elide: Text.ElideRight
            }

            BodyText {
                width: parent.width
                topPadding: 24 * Style.scaleFactor
                visible: text !== ""
                text: root.dish ? root.dish.description : ""
                size: 32
                wrapMode: Text.Wrap
            }

            Gap { size: 50 }

            Item {
                width: parent.width
                height: 144 * Style.scaleFactor

                NutritionInfo {
                    calories: root.foodValue("foodValueCaloricity")
                    protein: root.foodValue("foodValueProtein")
                    fat: root.foodValue("foodValueFat")
                    carbs: root.foodValue("foodValueCarbohydrate")
                }
            }

            Gap { size: 52 }

            Column {
                width: parent.width
                spacing: 40 * Style.scaleFactor

                ModifierRow {
                    width: parent.width
                    visible: model.count > 0
                    owner: root.dish
                }

                Repeater {
                    model: ShownItemsModel {
                        source: root.dish && root.dish.groupModifiers || null
                        withHidden: true // each group is seen as long as it has something to show
                    }

                    ModifierView {
                        width: details.width
                        group: qtObject
                    }
                }
            }
        }
    }

    ScrollMark {
        y: 15 * Style.scaleFactor
        height: view.height - 2 * y
        view: view
    }

    footer: ControlBlock {
        CancelButton {
            objectName: "backButton"
            width: (root.scannedDish ? 450 : 280) * Style.scaleFactor
            radius: height / 2
            text: root.scannedDish ? qsTr("Это\u00A0не\u00A0то\u00A0блюдо") : qsTr("Отменить")
            onClicked: root.back()
        }

        AddDishToBasketButton {
            objectName: "nextButton"
            width: (root.scannedDish ? 450 : 600) * Style.scaleFactor
            radius: height / 2
            enabled: !!root.dish && root.dish.isSufficient
            sum: root.dish ? root.dish.sum : 0
            onClicked: root.dishAdded()
        }
    }
}
