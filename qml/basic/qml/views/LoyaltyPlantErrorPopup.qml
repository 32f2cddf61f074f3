import QtQuick 2.15
import "../blocks"

Dialogue {
    id: root

    signal okClicked()

    contentItem: DialogueContent {
        crossSize: 50
        footer.centred: true
        footer.nextButton.text: qsTr("Ok")
        onNext: root.okClicked()
        onCloseClicked: root.close()

        ThemeImage { fallback: "loyalty-plant-error.svg" }

        Caption {
            text: qsTr("Scan error")
            size: 40
            font.bold: true
        }

        Caption {
            text: qsTr("Try again or contact your administrator")
        }
    }
}
