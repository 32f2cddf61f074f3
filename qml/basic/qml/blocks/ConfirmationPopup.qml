import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// A popup whose children ask a question, with "no" and "yes" under them.
Dialogue {
    id: root

    default property alias rows: question.data
    property var noHandler: null
    property var yesHandler: null
    // Runs when it is closed without an answer.
    property var closeHandler: null
    // Without it there is only "no", across the whole width.
    property bool canAgree: true
    property alias noButton: noButton
    property alias yesButton: yesButton

    function dismiss() {
        confirmation.dismiss()
    }

    contentItem: Column {
        spacing: 40 * Style.scaleFactor

        Confirmation {
            id: confirmation
            popup: root
        }

        ColumnLayout {
            id: question
            width: parent.width
            spacing: 32 * Style.scaleFactor
        }

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 40 * Style.scaleFactor

            FooterButton {
                id: noButton
                objectName: "noButton"
                width: root.canAgree ? implicitWidth : question.width
                onClicked: confirmation.answer(root.noHandler)
            }

            FooterButton {
                id: yesButton
                objectName: "yesButton"
                visible: root.canAgree
                primary: true
                onClicked: confirmation.answer(root.yesHandler)
            }
        }
    }
}
