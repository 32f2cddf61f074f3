import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// A popup whose children ask a question, with "no" and "yes" under them.
Dialogue {
    id: root

    default property alias rows: question.data
    property alias noHandler: confirmation.noHandler
    property alias yesHandler: confirmation.yesHandler
    property alias closeHandler: confirmation.closeHandler
    property alias noButton: noButton
    property alias yesButton: yesButton

    function dismiss() {
        confirmation.dismiss()
    }

    contentItem: ColumnLayout {
        spacing: 40 * Style.scaleFactor

        Confirmation {
            id: confirmation
            popup: root
        }

        ColumnLayout {
            id: question
            spacing: 32 * Style.scaleFactor
        }

        RowLayout {
            Layout.alignment: Qt.AlignHCenter
            spacing: 40 * Style.scaleFactor

            FooterButton {
                id: noButton
                objectName: "noButton"
                Layout.fillWidth: !yesButton.visible
                onClicked: confirmation.answer(root.noHandler)
            }

            FooterButton {
                id: yesButton
                objectName: "yesButton"
                primary: true
                onClicked: confirmation.answer(root.yesHandler)
            }
        }
    }
}
