import QtQuick 2.15
import "../blocks"

Dialogue {
    id: root

    belowGap: 120
    below: Chevron { source: "qrc:/basic/img/loyalty_plant_chevron.svg" }

    Gap { size: 70 }

    Caption {
        text: qsTr("Scan the QR code from the mobile<br>application to receive bonuses for an order<br>or a gift")
        markup: true
    }

    Gap { size: 50 }
    Picture { box: Qt.size(325, 270); builtIn: "qrc:/basic/img/loyalty_plant_qr.svg" }
    Gap { size: 40 }
    Caption { text: qsTr("Touch the QR code to the reader"); size: 20 }
    Gap { size: 40 }

    SmallButton {
        kind: GlassButton.Skip
        text: qsTr("Back")
        onClicked: root.close()
    }

    Gap { size: 60 }
}
