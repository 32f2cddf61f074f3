import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/basic/qml/blocks" as Basic
import ".."
import "../blocks"
import "../views"

TavPage {
    id: root

    property bool isError: false

    signal back()
    signal next(string code)

    function reset() {
        isError = false
        code.clear()
    }

    Logo { y: 68 * Style.tavrin.scaleFactor }

    Column {
        anchors.centerIn: parent

        TavText {
            anchors.horizontalCenter: parent.horizontalCenter
            bottomPadding: 64 * Style.tavrin.scaleFactor
            text: qsTr("Enter confirmation code<br>for a refund transaction")
            textFormat: Text.StyledText
            size: 30
        }

        Rectangle {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 500 * Style.tavrin.scaleFactor
            height: 80 * Style.tavrin.scaleFactor
            radius: 20 * Style.tavrin.scaleFactor
            border.width: (root.isError ? 4 : 3) * Style.tavrin.scaleFactor
            border.color: root.isError ? Style.tavrin.error : "black"

            Base.Shadow {}

            Basic.AnimatedText {
                id: code
                anchors.fill: parent
                mask: "-- --"
                maxSourceTextLength: 4
                preferredDelegateWidth: 44 * Style.tavrin.scaleFactor
                textColor: root.isError ? Style.tavrin.error : "black"
                font.family: Fonts.body
                font.weight: Font.Medium
                font.pixelSize: 50 * Style.tavrin.fontScaleFactor
            }
        }

        TavText {
            width: root.width
            height: 100 * Style.tavrin.scaleFactor
            opacity: root.isError ? 1 : 0
            text: qsTr("Check that the code you entered is correct")
            size: 20
            color: Style.tavrin.error
        }

        NumpadView {
            anchors.horizontalCenter: parent.horizontalCenter
            buttonTextColor: "black"
            onNumClicked: code.add(num)
            onClearClicked: code.clear()
            onRemoveClicked: code.remove()
        }
    }

    AnswerRow {
        height: 300 * Style.tavrin.scaleFactor
        size: 30
        backButton.text: qsTr("Back")
        nextButton.text: qsTr("Next")
        nextButton.enabled: code.originText.length === code.maxSourceTextLength
        onBack: root.back()
        onNext: root.next(code.originText)
    }
}
