import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../../blocks"

CentredColumn {
    id: root

    readonly property alias field: field
    property alias isError: field.isError
    readonly property bool isPin: customer.codeType === "Pin"

    signal edited()
    signal confirmationTry(string number)
    signal resendClicked()

    onVisibleChanged: {
        field.clear()
        if (visible)
            wait.start()
        else
            wait.reset()
    }

    Gap { size: 110 }
    Heading { text: root.isPin ? qsTr("Enter the PIN code") : qsTr("Enter code from push or sms notifications"); span: 600 }
    Gap { size: 50 }

    CodeField {
        id: field
        mask: " - - - - "
        onTextChanged: root.edited()
        onCompleted: root.confirmationTry(code)
    }

    Gap {}

    Complaint {
        shown: root.isError
        text: root.isPin ? qsTr("The PIN you dialed is incorrect") : qsTr("The number you dialed is incorrect")
        font.weight: Font.Bold
    }

    Link {
        objectName: "resendButton"
        visible: !root.isPin
        enabled: wait.remaining === 0
        text: (root.isError ? qsTr("send again") : qsTr("code did not arrive")) + (enabled ? "" : " (%1)".arg(wait.text))
        color: root.isError ? Glass.lightError : Style.lumet.blurBackgroundOn
        onClicked: {
            wait.start()
            field.clear()
            root.resendClicked()
        }
    }

    Gap { size: 50 }

    Base.QrCountdown {
        id: wait
        objectName: "codeWait"
        total: customer.loyaltyProvider === LoyaltyProvider.PremiumBonus ? 60 : 30
    }
}
