import QtQuick 2.15
import "../blocks"

Dialogue {
    id: root

    signal okClicked()

    Gap { size: 60 }
    Picture { box: Qt.size(360, 300); builtIn: "qrc:/basic/img/loyalty-plant-error.svg" }
    Gap { size: 40 }
    Heading { text: qsTr("Scan error"); size: 38 }
    Gap {}
    Caption { text: qsTr("Try again or contact your administrator") }
    Gap { size: 50 }

    SmallButton {
        kind: GlassButton.StrongAccept
        text: qsTr("Ok")
        onClicked: root.okClicked()
    }

    Gap { size: 60 }
}
