import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/components/blocks" as Blocks
import "../blocks"

// How the receipt reaches the guest: the offer not to print it ("printOffer"), or the address to send it to ("checkSend").
Blocks.BlurPopup {
    id: root

    // Without the country code.
    property alias phoneNumber: phoneEntry.text
    property alias mail: mailEntry.text
    property bool emailError: false
    property bool phoneError: false

    readonly property var channels: ["email", "sms"].filter(name => settings.allowedReceiptDeliveryMethods.includes(name))
    readonly property bool asksAddress: state === "checkSend"
    readonly property bool asksMail: channels[switcher.currentIndex] === "email"

    signal mailSend(string mail)
    signal phoneSend(string phoneNumber)
    signal printClicked()
    signal notPrintClicked()

    function reset() {
        phoneNumber = mail = ""
        emailError = phoneError = false
        switcher.currentIndex = 0
    }

    state: "printOffer"
    padding: 0
    closeOnPressOutside: asksAddress
    background: Panel {}
    onMailChanged: emailError = false
    onPhoneNumberChanged: phoneError = false
    onOpening: {
        mail = customer.customerEmail || mail
        phoneNumber = customer.customerPhone.slice(2) || phoneNumber
    }

    contentItem: DialogueContent {
        stretches: true
        topPadding: 64 * Style.scaleFactor
        bottomPadding: 20 * Style.scaleFactor
        horizontalPadding: 20 * Style.scaleFactor
        footer.backButton.text: root.asksAddress ? qsTr("Cancel")
                              : core.isFiscalPrinterDummy ? qsTr("Receive with order") : qsTr("Print")
        footer.nextButton.text: root.asksAddress ? qsTr("Continue") : qsTr("Don't print")
        footer.nextButton.enabled: !root.asksAddress || (root.asksMail ? root.mail !== "" : phoneEntry.isComplete)
        onBack: root.asksAddress ? root.close() : root.printClicked()
        onNext: !root.asksAddress ? root.notPrintClicked()
              : root.asksMail ? root.mailSend(root.mail) : root.phoneSend(root.phoneNumber)

        ColumnLayout {
            visible: !root.asksAddress
            spacing: 0

            Gap {}
            Logo { box: Qt.size(180, 180) }
            Gap { size: 48 }
            ThemeImage { fallback: "checkOffer.svg" }
            Gap { size: 48 }

            Caption {
                text: qsTr("Let's save nature together!")
                font.weight: Font.DemiBold
            }

            Gap { size: 16 }

            Caption {
                text: qsTr("Print a check only if absolutely necessary")
                size: 15
            }

            Gap {}
        }

        Caption {
            visible: root.asksAddress
            text: qsTr("How do you want to recive your recipe?")
            font.weight: Font.DemiBold
        }

        MultiSwitcher {
            id: switcher
            Layout.alignment: Qt.AlignHCenter
            Layout.preferredWidth: root.channels.length * 208 * Style.scaleFactor
            Layout.preferredHeight: 63 * Style.scaleFactor
            visible: root.asksAddress
            model: root.channels.length

            multiView.delegate: Caption {
                width: 208 * Style.scaleFactor
                height: switcher.height
                text: root.channels[index] === "email" ? qsTr("Mail") : qsTr("Phone")
                size: 18
                font.weight: Font.DemiBold
                color: index === switcher.currentIndex ? Style.primaryOn : Style.surfaceOn

                MouseArea {
                    anchors.fill: parent
                    onClicked: switcher.currentIndex = index
                }
            }

            Base.Shadow {
                radius: switcher.height / 2
                blur: 24 * Style.scaleFactor
            }
        }

        TextEntry {
            id: mailEntry
            objectName: "mailEntry"
            visible: root.asksAddress && root.asksMail
            keyboard.upperCaseForNextWord: false
            isError: root.emailError
            errorText: qsTr("Incorrerct email address")
        }

        PhoneEntry {
            id: phoneEntry
            objectName: "phoneEntry"
            visible: root.asksAddress && !root.asksMail
            isError: root.phoneError
        }
    }
}
