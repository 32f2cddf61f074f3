import QtQuick 2.15
import "../blocks"
import "../keyboards"

RefundDialogue {
    id: root

    property alias isError: entry.isError
    property alias confirmNumber: entry.text

    signal back()
    signal next(string code)

    function reset() {
        isError = false
        entry.clear()
    }

    topGap: 140
    belowGap: 222
    corner.text: qsTr("CANCEL")
    corner.palette.buttonText: "white"
    corner.font.weight: Font.Normal

    onCornerClicked: back()

    below: NumpadPanel { field: entry }

    Gap { size: 110 }
    Caption { text: qsTr("Enter confirmation code<br>for a refund transaction"); markup: true; color: "white" }
    Gap { size: 50 }

    CodeField {
        id: entry
        mask: " -- -- "
        onTextChanged: if (text.length < maxLength) isError = false
        onCompleted: root.next(code)
    }

    Gap {}
    Complaint { shown: root.isError; text: qsTr("Check that the code you entered is correct") }
    Gap { size: 60 }
}
