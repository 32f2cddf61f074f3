import QtQuick 2.15
import "../../blocks"

CentredColumn {
    id: root

    readonly property alias field: field
    property alias isError: field.isError
    property bool busy: false

    signal edited()
    signal next(string number)

    Gap { size: 140 }
    Heading { text: qsTr("Use your bonuses!"); span: 480 }
    Gap {}
    Caption { text: qsTr("Enter your phone number to earn loyalty points"); size: 20 }
    Gap { size: 50 }

    PhoneField {
        id: field
        onTextChanged: root.edited()
    }

    Gap {}

    Complaint {
        shown: root.isError
        text: qsTr("Check if the entered number is correct,<br>because it is not found in the loyalty system")
    }

    Gap { size: 30 }

    GlassButton {
        box: Qt.size(420, 100)
        text: qsTr("Apply")
        busy: root.busy
        enabled: field.isComplete && !busy
        onClicked: root.next("+7" + field.text)
    }

    Gap { size: 70 }
}
