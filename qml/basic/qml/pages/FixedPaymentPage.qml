import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// Shown after a failed card payment, while the terminal puts itself right.
ErrorPage {
    id: root

    property bool isProcess: false
    property bool isFailed: false
    property alias timer: timer

    signal cancelClicked()
    signal timerTriggered()

    errorText: qsTr("Payment was not successful")
    caption.color: Style.text
    themeFile: "payment_trouble.png"
    imagePath: "qrc:/basic/img/usdOff.svg"

    Item {
        Layout.fillWidth: true
        implicitHeight: 100 * Style.scaleFactor

        Caption {
            width: parent.width
            text: root.isProcess ? qsTr("TRYING TO FIX") : root.isFailed ? qsTr("CANNOT FIX") : ""
        }

        Base.BusyIndicator {
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.bottom: parent.bottom
            visible: root.isProcess
            running: visible
        }
    }

    Gap { size: 180 }

    Timer {
        id: timer
        interval: 20000
        onTriggered: root.timerTriggered()
    }

    footer: ButtonBar {
        backButton.text: qsTr("CANCEL")
        nextButton.text: qsTr("RETRY")
        // Until then the terminal refuses every payment, which would end the order.
        nextButton.enabled: !root.isProcess
        onBack: root.cancelClicked()
        onNext: {
            timer.stop()
            machine.paymentRetry()
        }
    }
}
