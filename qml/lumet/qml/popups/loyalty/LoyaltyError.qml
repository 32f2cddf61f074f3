import QtQuick 2.15
import "../../blocks"

// The picture and the text of an error; the buttons follow them.
CentredColumn {
    property alias text: message.text

    Gap { size: 100 }

    Picture {
        box: Qt.size(300, 282)
        themeFile: "loyaltyError.png"
        builtIn: "qrc:/basic/img/loyalty-plant-error.svg"
    }

    Gap { size: 40 }
    Caption { id: message; size: 25; markup: true; font.weight: Font.DemiBold }
    Gap { size: 60 }
}
