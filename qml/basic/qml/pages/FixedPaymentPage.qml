import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// Shown after a failed card payment, while the terminal puts itself right.
ColumnPage {
    id: root

    property bool isProcess: false
    property bool isFailed: false
    property alias timer: timer

    signal cancelClicked()
    signal timerTriggered()

    header: Header {}

    Gap {}

    Caption {
        text: qsTr("Payment was not successful")
        color: Style.text
    }

    Gap { size: 50 }

    ThemeImage {
        id: picture
        themeFile: "payment_trouble.png"
    }

    Base.ColoredImage {
        Layout.alignment: Qt.AlignHCenter
        Layout.preferredWidth: 100 * Style.scaleFactor
        Layout.preferredHeight: 100 * Style.scaleFactor
        visible: picture.isEmpty
        source: "qrc:/basic/img/usdOff.svg"
        color: Style.backgroundOn
    }

    Gap {}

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
