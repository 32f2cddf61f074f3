import QtQuick 2.15
import "../blocks"

ColumnPage {
    id: root

    property bool isInteractive: true

    signal tryAgainClicked()
    signal cancelClicked()

    Gap { size: 40 }
    Logo {}
    Gap {}

    Caption {
        text: qsTr("Payment failed, please try again")
        size: 40
    }

    Gap { size: 200 }
    ThemeImage { fallback: "error.svg" }
    Gap { size: 220 }

    OptionColumn {
        OptionButton {
            primary: true
            busy: !root.isInteractive
            text: qsTr("Try again")
            // The receipt that came before the payment may have to be cancelled first.
            onClicked: {
                root.isInteractive = false
                root.tryAgainClicked()
            }
        }

        OptionButton {
            text: qsTr("Cancel")
            enabled: root.isInteractive
            onClicked: root.cancelClicked()
        }
    }

    Gap {}
}
