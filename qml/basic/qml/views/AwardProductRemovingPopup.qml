import QtQuick 2.15
import "../blocks"

Dialogue {
    id: root

    property QtObject product: null

    signal yesClicked()

    function openProduct(product) {
        root.product = product
        open()
    }

    onClosed: product = null

    contentItem: DialogueContent {
        footer.backButton.text: qsTr("Remove from order")
        footer.nextButton.text: qsTr("Save in order")
        // The back office may have taken the gift away meanwhile.
        onBack: root.product ? root.yesClicked() : root.close()
        onNext: root.close()

        ThemeImage { fallback: "loyalty-plant-warning.svg" }

        Caption {
            markup: true
            text: qsTr("Are you sure you want to remove<br>the gift from your order?")
            size: 40
            font.bold: true
        }

        Caption {
            text: qsTr("It will return to the application within 24 hours")
        }
    }
}
