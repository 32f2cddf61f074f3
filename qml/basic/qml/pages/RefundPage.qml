import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "../blocks"
import "../views"

// Asks for the code with which the back office has announced a refund.
ColumnPage {
    id: root

    property bool isError: false

    signal back()
    signal next(string code)

    function reset() {
        isError = false
        code.clear()
    }

    header: Header {}

    Gap {}

    Caption {
        markup: true
        text: qsTr("Enter confirmation code<br>for a refund transaction")
        color: Style.surfaceOn
    }

    Gap { size: 64 }

    NumpadLabel {
        id: code
        objectName: "refundCode"
        implicitWidth: 500 * Style.scaleFactor
        maxSourceTextLength: 4
        mask: "-- --"
        maskHandler: fillMask
        isError: root.isError
        onSourceTextChanged: root.isError = false
    }

    Caption {
        Layout.preferredHeight: 100 * Style.scaleFactor
        text: root.isError ? qsTr("Check that the code you entered is correct") : ""
        size: 20
        color: Style.error
    }

    NumpadView {
        onNumClicked: {
            // The wrong code fills the field; a digit starts the next try.
            if (root.isError)
                root.reset()
            code.add(num)
        }
        onRemoveClicked: code.remove()
        onClearClicked: code.clear()
    }

    Gap {}

    footer: ButtonBar {
        backButton.text: qsTr("Back")
        nextButton.text: qsTr("Next")
        nextButton.enabled: code.sourceText.length === code.maxSourceTextLength
        onBack: root.back()
        onNext: root.next(code.sourceText)
    }
}
