import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../keyboards"

Dialogue {
    id: root

    property bool isError: false
    property bool isBusy: false

    signal activateClicked(string code)

    function reset() {
        isError = false
        isBusy = false
        field.clear()
    }

    topGap: 340
    belowGap: 262
    corner.text: qsTr("Cancel")
    onCornerClicked: close()
    // The answer to the last code may have come after the popup was closed.
    onOpening: reset()

    below: KeyPanel {
        box: Qt.size(980, 440)
        enabled: !root.isBusy

        CouponKeyboard {
            buttonColor: Glass.darkGrey
            onAdd: field.add(text)
            onRemoveClicked: field.remove()
        }
    }

    Heading {
        topPadding: 80 * Style.scaleFactor
        text: qsTr("Enter coupon number")
    }

    Heading {
        topPadding: 10 * Style.scaleFactor
        visible: customer.currentCoupon !== ""
        text: qsTr("If you activate a new coupon, the old one will become invalid")
        size: 25
        maximumLineCount: 2
    }

    Gap { size: 40 }

    EntryField {
        id: field

        box: Qt.size(600, 100)
        isError: root.isError
        onTextChanged: root.isError = false
    }

    Caption {
        height: 60 * Style.scaleFactor
        text: root.isError ? qsTr("Invalid code entered") : ""
        color: Glass.lightError
        size: 25
    }

    GlassButton {
        kind: GlassButton.StrongAccept
        box: Qt.size(250, 80)
        fontSize: 25
        text: qsTr("Activate")
        busy: root.isBusy
        enabled: !busy && field.text !== ""
        onClicked: {
            root.isBusy = true
            root.activateClicked(field.text)
        }
    }

    Gap { size: 40 }
}
