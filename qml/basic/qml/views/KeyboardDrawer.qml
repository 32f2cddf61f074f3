import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../delegates"

// Takes the number of a coupon.
BottomDrawer {
    id: root

    property bool isError: false
    property bool isBusy: false
    property alias text: field.text

    signal activateClicked(string code)

    function reset() {
        text = ""
        isError = false
        isBusy = false
    }

    onTextChanged: isError = false

    contentItem: DialogueContent {
        topPadding: 44 * Style.scaleFactor
        bottomPadding: 32 * Style.scaleFactor
        spacing: 20 * Style.scaleFactor
        crossSize: 80
        footer.bottomRadius: 0
        footer.centred: true
        footer.nextButton.text: qsTr("Activate")
        footer.nextButton.busy: root.isBusy
        footer.nextButton.enabled: !root.isBusy && root.text !== ""
        onCloseClicked: root.close()
        onNext: {
            root.isBusy = true
            root.activateClicked(root.text)
        }

        Caption {
            text: qsTr("Enter coupon number")
            size: 40
            color: Style.surfaceOn
        }

        // Always as high, so that the keys do not move under the finger.
        Caption {
            Layout.preferredHeight: 70 * Style.scaleFactor
            text: [root.isOpen && customer.currentCoupon
                       ? qsTr("If you activate a new coupon, the old one will become invalid") : "",
                   root.isError ? qsTr("Invalid code entered") : ""].filter(note => note).join("\n")
            size: 24
            color: Style.error
        }

        EntryField {
            id: field
            implicitWidth: 600 * Style.scaleFactor
            implicitHeight: 100 * Style.scaleFactor
            input.font.pixelSize: 40 * Style.fontScaleFactor
            input.isError: root.isError
        }

        Item {
            Layout.fillWidth: true
            Layout.topMargin: 24 * Style.scaleFactor
            implicitHeight: 5 * keys.keyHeight + 4 * keys.spacing

            Base.KeyGrid {
                id: keys
                anchors.horizontalCenter: parent.horizontalCenter
                enabled: !root.isBusy
                // The keys exist only while they are shown.
                layout: visible ? ["1 2 3 4 5 6 7 8 9 0 _", "Q W E R T Y U I O P -", "A S D F G H J K L ( )",
                                   "Z X C V B N M < > Backspace", "Space"] : []
                spans: ({ Backspace: 2, Space: 11 })
                keyWidth: 76 * Style.scaleFactor
                keyHeight: 94 * Style.scaleFactor
                spacing: 12 * Style.scaleFactor
                onKeyClicked: key === "Backspace" ? field.input.remove() : field.input.add(key === "Space" ? " " : key)

                delegate: KeyboardButton {
                    text: key === "Backspace" ? "" : key === "Space" ? qsTr("Space") : key
                    symbol: key === "Backspace" ? "qrc:/basic/img/backspace_outlined_48px.svg" : ""
                    font.pixelSize: (key === "Space" ? 45 : 40) * Style.fontScaleFactor
                }
            }
        }
    }
}
