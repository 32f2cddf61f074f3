import QtQuick 2.15
import "../../blocks"

CentredColumn {
    id: root

    property alias text: title.text
    property bool busy: false

    signal confirmedClicked()

    Gap { size: 100 }
    Heading { id: title; span: 820; markup: true; color: "white" }
    Gap { size: 70 }
    Picture { box: Qt.size(507, 440); builtIn: "qrc:/lumet/img/loyaltyConfirmed.svg" }
    Gap { size: 70 }

    GlassButton {
        text: qsTr("Apply")
        busy: root.busy
        onClicked: root.confirmedClicked()
    }

    Gap { size: 100 }
}
