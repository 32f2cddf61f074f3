import QtQuick 2.15
import QtQuick.Layouts 1.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

// Description and food values of a dish, of a combo, or of one dish of a combo.
DialogueContent {
    id: root

    property QtObject product: null
    readonly property bool isCombo: product instanceof CppPackage
    readonly property QtObject activeProduct: slots.selectedDish || product

    readonly property var foodValues: [
        { name: qsTr("Fats"), unit: qsTr("gr"), value: foodValue("foodValueFat") },
        { name: qsTr("Proteins"), unit: qsTr("gr"), value: foodValue("foodValueProtein") },
        { name: qsTr("Carbohydrates"), unit: qsTr("gr"), value: foodValue("foodValueCarbohydrate") },
        { name: qsTr("Caloricities"), unit: qsTr("kcal"), value: foodValue("foodValueCaloricity") }
    ]

    function foodValue(name) {
        return activeProduct ? Math.round(activeProduct[name] * 100) / 100 : 0
    }

    topPadding: 56 * Style.scaleFactor
    bottomPadding: 40 * Style.scaleFactor
    spacing: 24 * Style.scaleFactor
    footer.centred: true
    footer.nextButton.text: qsTr("Ok")
    onNext: closeClicked()

    Item {
        Layout.alignment: Qt.AlignHCenter
        implicitWidth: 250 * Style.scaleFactor
        implicitHeight: implicitWidth

        SelectionFrame {
            anchors.fill: parent
            visible: root.isCombo && slots.currentIndex < 0
        }

        CardPicture {
            anchors.fill: parent
            source: root.product ? Style.mediaImage(root.product.imageId) : ""
            radius: 16 * Style.scaleFactor
        }

        MouseArea {
            objectName: "mainPicture"
            anchors.fill: parent
            onClicked: slots.currentIndex = -1
        }
    }

    Caption {
        text: root.product ? root.product.name : ""
        size: 28
        font.weight: Font.Medium
        maximumLineCount: 2
        elide: Text.ElideRight
    }

    ComboSlotStrip {
        id: slots
        Layout.fillWidth: true
        visible: root.isCombo
        groups: root.isCombo ? root.product.groups : null
        emptyText: qsTr("DISH NOT SELECTED")
    }

    Caption {
        visible: root.isCombo
        text: qsTr("To view information about a dish details, click on it")
        size: 14
        color: Style.surfaceVariantOn
    }

    Caption {
        visible: text !== "" && settings.productDescriptionTypes.includes("info")
        text: root.activeProduct ? root.activeProduct.description : ""
        size: 16
        maximumLineCount: 8
        elide: Text.ElideRight
    }

    ColumnLayout {
        objectName: "foodValues"
        visible: settings.showFoodValues === "Always"
                 || (settings.showFoodValues === "NonZero" && root.foodValues.some(entry => entry.value > 0))
        spacing: 12 * Style.scaleFactor

        Caption {
            visible: root.isCombo
            text: slots.selectedDish ? slots.selectedDish.name : qsTr("Product details for selected dishes of combo")
            size: 22
            font.weight: Font.Medium
            maximumLineCount: 2
            elide: Text.ElideRight
        }

        Caption {
            text: qsTr("Product details per 100 gr.")
            size: 18
            color: Style.surfaceVariantOn
        }

        RowLayout {
            spacing: 16 * Style.scaleFactor

            Repeater {
                model: root.foodValues

                Rectangle {
                    Layout.fillWidth: true
                    implicitHeight: 120 * Style.scaleFactor
                    radius: 16 * Style.scaleFactor
                    color: Style.surfaceHigh

                    ColumnLayout {
                        anchors.centerIn: parent
                        width: parent.width
                        spacing: 8 * Style.scaleFactor

                        Caption {
                            text: modelData.name
                            size: 18
                            color: Style.surfaceVariantOn
                        }

                        Caption {
                            text: "%1 %2".arg(modelData.value).arg(modelData.unit)
                            size: 26
                            font.weight: Font.Medium
                            color: Style.surfaceOn
                        }
                    }
                }
            }
        }
    }
}
