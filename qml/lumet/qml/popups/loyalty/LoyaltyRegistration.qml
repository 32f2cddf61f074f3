import QtQuick 2.15
import "qrc:/components"
import "../../blocks"

CentredColumn {
    id: root

    property string phoneNumber
    property bool busy: false
    readonly property alias field: field

    signal registrationTry(string name)

    Gap { size: 190 }

    Heading {
        text: qsTr("Phone number %1 <br> not found, enter your name to register").arg("+7" + root.phoneNumber)
        markup: true
        size: 32
        color: "white"
    }

    Gap { size: 50 }

    EntryField {
        id: field
        box: Qt.size(700, 100)
        placeholder: qsTr("Name Surname")
    }

    Gap { size: 60 }

    GlassButton {
        kind: GlassButton.StrongAccept
        box: Qt.size(420, 100)
        fontSize: 30
        startColor: Style.lumet.acceptButton
        palette.buttonText: "white"
        borderWidth: 0
        text: qsTr("Apply")
        busy: root.busy
        enabled: field.text.trim() !== "" && !busy
        onClicked: root.registrationTry(field.text.trim())
    }

    Gap { size: 70 }
}
