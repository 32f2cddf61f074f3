import QtQuick 2.15
import "../../blocks"

CentredColumn {
    id: root

    signal phoneClicked()
    signal cardClicked()

    Gap { size: 110 }
    Caption { text: qsTr("To accrue points according to the loyalty system, select one of the available methods") }
    Gap { size: 50 }

    Picture {
        box: Qt.size(300, 282)
        themeFile: "loyalty_choice.png"
        builtIn: "qrc:/lumet/img/bonus_to_ruble.svg"
    }

    Gap { size: 50 }

    GlassButton {
        text: qsTr("Phone number")
        onClicked: root.phoneClicked()
    }

    Gap {}

    GlassButton {
        kind: GlassButton.Grey
        text: qsTr("Loyalty card")
        onClicked: root.cardClicked()
    }

    Gap { size: 150 }
}
