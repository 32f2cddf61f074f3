import QtQuick 2.15
import "../../blocks"

CentredColumn {
    id: root

    readonly property alias field: field
    property alias isError: field.isError
    property bool busy: false

    signal edited()
    signal next(string cardNumber)

    Gap { size: 110 }
    Caption { text: qsTr("Enter your loyalty card number to earn loyalty points"); span: 560 }
    Gap { size: 40 }

    EntryField {
        id: field
        box: Qt.size(560, 120)
        maxLength: 15
        font.weight: Font.DemiBold
        onTextChanged: root.edited()
    }

    Gap {}

    Complaint {
        shown: root.isError
        text: qsTr("Check if the entered loyalty card number is correct,<br>because it is not found in the loyalty system")
        span: 820
        size: 24
    }

    Gap { size: 30 }

    GlassButton {
        box: Qt.size(420, 100)
        text: qsTr("Apply")
        busy: root.busy
        enabled: field.text.length > 1 && !busy
        onClicked: root.next(field.text)
    }

    Gap { size: 70 }
}
