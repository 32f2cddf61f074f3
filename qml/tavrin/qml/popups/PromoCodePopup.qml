import QtQuick 2.15
import "qrc:/components"
import "../blocks"

EntryPopup {
    id: root

    readonly property bool inProcess: state === "progress"

    signal next(string code)

    function activate() {
        state = "progress"
        next(text)
    }

    anchors.verticalCenterOffset: -150 * Style.tavrin.scaleFactor
    width: 982 * Style.tavrin.scaleFactor
    tab.text: isDone ? qsTr("Close") : qsTr("Cancel")
    title: qsTr("Welcome, enter promo code!")
    titleBold: true
    label: qsTr("Promo code")
    errorText: qsTr("promocode_error_text")
    button.text: inProcess ? "" : qsTr("Activate")
    button.secondary: text === ""
    button.busy: inProcess
    button.enabled: !inProcess && text !== ""
    keyboard.height: 771 * Style.tavrin.scaleFactor
    keyboard.canContinue: button.enabled
    onOpening: text = ""
    onClosed: text = ""
    onSubmitted: activate()
    onKeyboardContinued: activate()

    Face {
        shown: root.isDone

        TavText {
            y: 136 * Style.tavrin.scaleFactor
            width: parent.width
            text: qsTr("Successfully!")
            size: 37
            font.bold: true
        }

        Pill {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 300 * Style.tavrin.scaleFactor
            width: 332 * Style.tavrin.scaleFactor
            size: 32
            text: qsTr("Continue")
            onClicked: root.close()
        }
    }

    // An answer for a code that the guest has walked away from is not one for the next.
    Connections {
        target: customer
        enabled: root.inProcess
        function onAddCouponFailed() { root.state = "error" }
        function onAddCouponSuccess() { root.state = "complited" }
    }
}
