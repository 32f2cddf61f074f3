import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// Asks for the code in the guest's loyalty application.
Dialogue {
    id: root

    contentItem: DialogueContent {
        stretches: true
        footer.backButton.text: qsTr("Back")
        footer.backButton.implicitWidth: 320 * Style.scaleFactor
        footer.nextButton.text: qsTr("Scan later")
        footer.nextButton.implicitWidth: 320 * Style.scaleFactor
        onBack: root.close()
        onNext: root.close()

        Gap {}

        Caption {
            markup: true
            text: qsTr("Scan the QR code from the mobile<br>application to receive bonuses for an order<br>or a gift")
        }

        Gap { size: 40 }
        ThemeImage { fallback: "loyalty_plant_qr.svg" }
        Gap {}

        Caption {
            text: qsTr("Touch the QR code to the reader")
            size: 20
        }

        ThemeImage { fallback: "loyalty_plant_chevron.svg" }
    }
}
