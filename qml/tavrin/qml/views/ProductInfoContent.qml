import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

Column {
    id: root

    property QtObject product
    readonly property var foodValues: !(product instanceof Dish) ? [] : [
        { name: qsTr("Fats"), value: product.foodValueFat, unit: qsTr("gr") },
        { name: qsTr("Proteins"), value: product.foodValueProtein, unit: qsTr("gr") },
        { name: qsTr("Carbohydrates"), value: product.foodValueCarbohydrate, unit: qsTr("gr") },
        { name: qsTr("Caloricities"), value: product.foodValueCaloricity, unit: qsTr("kcal") }
    ]

    signal closeClicked()

    topPadding: 50 * Style.tavrin.scaleFactor
    bottomPadding: 50 * Style.tavrin.scaleFactor
    spacing: 32 * Style.tavrin.scaleFactor

    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: 16 * Style.tavrin.scaleFactor

        InfoButton {
            objectName: ""
            width: 54 * Style.tavrin.scaleFactor
            height: width
            enabled: false
            borderWidth: 2 * Style.tavrin.scaleFactor
        }

        Title {
            height: 54 * Style.tavrin.scaleFactor
            text: qsTr("Info")
            color: Style.tavrin.lightGray
        }
    }

    NameText {
        anchors.horizontalCenter: parent.horizontalCenter
        width: root.width * 0.88
        text: root.product ? root.product.name : ""
        size: 36
        maximumLineCount: 2
    }

    TavText {
        anchors.horizontalCenter: parent.horizontalCenter
        width: root.width * 0.88
        visible: text !== "" && settings.productDescriptionTypes.includes("info")
        text: root.product ? root.product.description : ""
        maximumLineCount: 8
        elide: Text.ElideRight
    }

    TavText {
        width: root.width
        visible: root.foodValues.length > 0
        text: qsTr("Product details per 100 gr.")
        font.bold: true
        font.underline: true
    }

    Row {
        anchors.horizontalCenter: parent.horizontalCenter

        Repeater {
            model: root.foodValues

            TavText {
                width: root.width * 0.235
                height: 120 * Style.tavrin.scaleFactor
                text: modelData.name + "\n" + "%1 %2".arg(modelData.value).arg(modelData.unit)
                lineHeight: 1.2

                Rectangle {
                    width: 1
                    height: parent.height
                    visible: index > 0
                    color: Style.tavrin.lightGray
                }
            }
        }
    }

    Pill {
        anchors.horizontalCenter: parent.horizontalCenter
        width: 300 * Style.tavrin.scaleFactor
        text: qsTr("Ok_tavrin")
        onClicked: root.closeClicked()
    }
}
