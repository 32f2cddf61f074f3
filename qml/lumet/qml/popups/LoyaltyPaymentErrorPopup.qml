import QtQuick 2.15
import "qrc:/components"
import "../blocks"

Dialogue {
    id: root

    property bool isInteractive: true
    property alias text: message.text
    property alias moreButtons: buttons.data

    signal payClicked()
    signal retryClicked()

    Gap { size: 80 }

    Heading {
        id: message
        text: qsTr("An error occurred with the bonus payment<br>You can try again or accumulate points and pay for the order")
        span: 700
        size: 30
        markup: true
    }

    Gap { size: 60 }
    Heading { text: qsTr("Select an action option:"); size: 24 }
    Gap { size: 30 }

    CentredColumn {
        id: buttons
        spacing: 20 * Style.scaleFactor

        GlassButton {
            box: Qt.size(450, 100)
            text: qsTr("Accumulate bonuses and pay")
            enabled: root.isInteractive
            onClicked: {
                root.isInteractive = false
                root.payClicked()
            }
        }

        GlassButton {
            objectName: "retryButton"
            kind: GlassButton.Grey
            box: Qt.size(450, 100)
            text: qsTr("To retry")
            busy: !root.isInteractive
            onClicked: {
                root.isInteractive = false
                root.retryClicked()
            }
        }
    }

    Gap { size: 80 }
}
