import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../views"

TavPage {
    id: root

    property var yesHandler: null

    signal cancelClicked()
    signal continueClicked()

    Logo { y: 68 * Style.tavrin.scaleFactor }

    PicturePanel {
        id: panel
        anchors.horizontalCenter: parent.horizontalCenter
        y: 425 * Style.tavrin.scaleFactor
        width: 794 * Style.tavrin.scaleFactor
        height: 1096 * Style.tavrin.scaleFactor
        color: Style.tavrin.error
        source: "qrc:/tavrin/img/tavAlcohol.png"
        title.text: qsTr("Are you 18 y.o?")
        title.size: 79
        title.maximumLineCount: 2
    }

    TavText {
        x: panel.x
        y: panel.y + panel.height + 27 * Style.tavrin.scaleFactor
        width: panel.width
        height: 120 * Style.tavrin.scaleFactor
        text: qsTr("AgeVerificationNotice")
        size: 16
        color: Style.tavrin.primaryOn
        font.weight: Font.Medium
        verticalAlignment: Text.AlignTop
        maximumLineCount: 6
    }

    AnswerRow {
        height: 252 * Style.tavrin.scaleFactor
        backButton.text: qsTr("Cancel")
        nextButton.text: qsTr("Continue")
        onBack: root.cancelClicked()
        onNext: root.continueClicked()
    }
}
