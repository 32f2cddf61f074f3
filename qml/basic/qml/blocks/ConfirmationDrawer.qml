import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// A drawer that asks one question.
BottomDrawer {
    id: root

    property alias text: question.text
    property string noText
    property string yesText
    property var noHandler: null
    property var yesHandler: null
    // Runs when it is closed without an answer.
    property var closeHandler: null

    function dismiss() {
        confirmation.dismiss()
    }

    closeOnPressOutside: true

    contentItem: ColumnLayout {
        spacing: 0

        Confirmation {
            id: confirmation
            popup: root
        }

        Caption {
            id: question
            Layout.preferredHeight: 480 * Style.scaleFactor
            padding: 60 * Style.scaleFactor
            size: 35
            color: Style.surfaceOn
        }

        ButtonBar {
            backButton.objectName: "noButton"
            backButton.text: root.noText
            nextButton.objectName: "yesButton"
            nextButton.text: root.yesText
            nextButton.primary: false
            onBack: confirmation.answer(root.noHandler)
            onNext: confirmation.answer(root.yesHandler)
        }
    }
}
