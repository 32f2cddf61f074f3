import QtQuick 2.15
import "../blocks"

Dialogue {
    id: root

    contentItem: DialogueContent {
        crossSize: 50
        footer.centred: true
        footer.nextButton.text: qsTr("Ok")
        onNext: root.close()
        onCloseClicked: root.close()

        ThemeImage { fallback: "loyalty_plant_success.svg" }

        Caption {
            text: qsTr("%1, QR code scanned").arg(customer.name)
            size: 40
            font.bold: true
        }

        Caption {
            text: qsTr("Bonuses will be credited after order payment")
        }
    }
}
