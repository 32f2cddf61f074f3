import QtQuick 2.15
import "qrc:/components"
import "../blocks"

CartRow {
    id: root

    signal addClicked()

    objectName: "promoDish"
    nameText.y: height / 2 - nameText.height - 4 * Style.tavrin.scaleFactor
    price.y: height / 2 + 4 * Style.tavrin.scaleFactor
    price.value: product ? product.price : 0
    price.prefixText: price.value > 0 ? "+" : ""
    price.prefixSize: 26

    Pressable {
        anchors.verticalCenter: parent.verticalCenter
        x: parent.width - width - 20 * Style.tavrin.scaleFactor
        width: 158 * Style.tavrin.scaleFactor
        height: 55 * Style.tavrin.scaleFactor
        onClicked: root.addClicked()

        background: Rectangle {
            radius: 10 * Style.tavrin.scaleFactor
            color: Style.tavrin.error
        }

        contentItem: NameText {
            text: qsTr("Add")
            color: "white"
        }
    }
}
