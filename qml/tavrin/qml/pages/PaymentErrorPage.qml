import QtQuick 2.15
import "qrc:/components"
import "../blocks"

TavPage {
    id: root

    // A QR code cannot be tried again, only chosen anew.
    property bool isQrPayment: false
    // The card terminal is putting itself right, and refuses every payment meanwhile, which would end the order. Or the
    // receipt that came before the payment is being cancelled.
    property bool awaitsDevice: false

    signal next()
    signal back()

    Logo { y: 100 * Style.tavrin.scaleFactor }

    Item {
        anchors.centerIn: parent
        width: 800 * Style.tavrin.scaleFactor
        height: 1100 * Style.tavrin.scaleFactor

        Title {
            y: 100 * Style.tavrin.scaleFactor
            width: parent.width
            height: 132 * Style.tavrin.scaleFactor
            // The source is only a key, and says the opposite of what the guest is shown.
            text: qsTr("Unfortunately,<br> payment for your order<br> has gone through")
            textFormat: Text.StyledText
            color: Style.tavrin.error
            maximumLineCount: 4
        }

        Picture {
            y: 311 * Style.tavrin.scaleFactor
            width: parent.width
            height: 622 * Style.tavrin.scaleFactor
            source: "qrc:/tavrin/img/grayPinpad.png"
        }

        TavText {
            anchors.bottom: parent.bottom
            width: parent.width
            height: 88 * Style.tavrin.scaleFactor
            text: root.awaitsDevice ? qsTr("PLEASE WAIT")
                    : root.isQrPayment ? qsTr("Return to the payment selection")
                    : qsTr("Try again<br> or return to the menu")
            textFormat: Text.StyledText
            size: 40
            maximumLineCount: 2
        }
    }

    AnswerRow {
        height: 300 * Style.tavrin.scaleFactor
        enabled: !root.awaitsDevice
        backButton.text: root.isQrPayment ? qsTr("Back") : qsTr("Cancel")
        nextButton.text: qsTr("Continue")
        nextButton.visible: !root.isQrPayment
        nextButton.busy: root.awaitsDevice
        onBack: root.back()
        onNext: root.next()
    }
}
