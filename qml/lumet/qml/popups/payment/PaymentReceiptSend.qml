import QtQuick 2.15
import "qrc:/components"
import "qrc:/basic/qml/views" as Basic
import "../../blocks"

// Takes the address or the phone number for an electronic receipt. The popup brings the keys.
CentredColumn {
    id: root

    property bool isInteractive: true
    property alias mail: mailField.text
    property alias phoneNumber: phoneField.text
    property alias emailError: mailField.isError
    readonly property var methods: ["email", "sms"].filter(method => settings.allowedReceiptDeliveryMethods.includes(method))
    readonly property bool byMail: methods[switcher.currentIndex] === "email"
    readonly property EntryField field: byMail ? mailField : phoneField

    signal mailSend(string mail)
    signal phoneSend(string phoneNumber)

    function reset() {
        mail = ""
        phoneNumber = ""
        switcher.currentIndex = 0
    }

    onVisibleChanged: {
        if (visible) {
            mail = customer.customerEmail || mail
            phoneNumber = customer.customerPhone.slice(2) || phoneNumber
        }
    }

    Gap { size: 100 }

    Heading {
        text: root.methods.length > 1 ? qsTr("Choose the way to send your receipt")
                                      : root.byMail ? qsTr("Send a receipt by email") : qsTr("Send a receipt by phone")
        span: 540
        size: 38
    }

    Gap { size: 40; visible: switcher.visible }

    Basic.MultiSwitcher {
        id: switcher

        width: 416 * Style.scaleFactor
        height: 63 * Style.scaleFactor
        visible: root.methods.length > 1
        color: Style.lumet.animatedTextBackground
        highlightColor: Style.lumet.acceptButton
        model: root.methods

        multiView.delegate: Caption {
            height: switcher.height
            text: modelData === "email" ? qsTr("E-mail") : qsTr("Phone")
            span: 208
            size: 18
            color: "white"
            font.weight: Font.DemiBold

            MouseArea {
                anchors.fill: parent
                onClicked: switcher.currentIndex = index
            }
        }
    }

    Gap { size: 40 }

    EntryField {
        id: mailField
        visible: root.byMail
        box: Qt.size(600, 100)
        placeholder: "name@example.com"
        onTextChanged: isError = false
    }

    PhoneField {
        id: phoneField
        visible: !root.byMail
        color: "#33000000"
        textColor: "white"
    }

    Gap { size: 28 }
    Complaint { shown: root.byMail && mailField.isError; text: qsTr("Invalid email address") }
    Gap { size: 28 }

    SmallButton {
        text: qsTr("Apply")
        busy: !root.isInteractive
        enabled: !busy && (root.byMail ? root.mail !== "" : phoneField.isComplete)
        onClicked: root.byMail ? root.mailSend(root.mail) : root.phoneSend(root.phoneNumber)
    }

    Gap { size: 60 }
}
