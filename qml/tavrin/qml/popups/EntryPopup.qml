import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "../blocks"

// Asks for a text, which is typed on a keyboard of its own.
// States: "input", "progress", "error" and "complited".
NoticePopup {
    id: root

    property string text
    property string placeholder
    property alias title: title.text
    property bool titleBold: false
    property alias label: label.text
    property alias errorText: complaint.text
    property alias button: button
    property alias keyboard: keyboard
    readonly property bool isError: state === "error"
    readonly property bool isDone: state === "complited"

    signal submitted()
    signal keyboardContinued()

    function dismiss() {
        keyboard.closeAtOnce()
        closeAtOnce()
    }

    height: (isDone ? 500 : 750) * Style.tavrin.scaleFactor
    state: "input"
    onTextChanged: if (isError) state = "input"
    onIsDoneChanged: keyboard.close()
    onOpening: state = "input"
    onClosing: keyboard.close()
    onClosed: state = "input"

    Face {
        shown: !root.isDone

        Logo { y: 70 * Style.tavrin.scaleFactor }

        TavText {
            id: title
            x: 40 * Style.tavrin.scaleFactor
            y: 279 * Style.tavrin.scaleFactor
            width: parent.width - 2 * x
            height: 60 * Style.tavrin.scaleFactor
            size: 37
            font.bold: root.titleBold
            fontSizeMode: Text.Fit
        }

        TavText {
            id: label
            x: 40 * Style.tavrin.scaleFactor
            y: field.y
            width: field.x - x - 24 * Style.tavrin.scaleFactor
            height: field.height
            size: 32
            color: Style.tavrin.lightGray
            horizontalAlignment: Text.AlignRight
            fontSizeMode: Text.Fit
        }

        T.AbstractButton {
            id: field
            objectName: "field"
            x: 350 * Style.tavrin.scaleFactor
            y: 390 * Style.tavrin.scaleFactor
            width: 510 * Style.tavrin.scaleFactor
            height: 66 * Style.tavrin.scaleFactor
            horizontalPadding: 10 * Style.tavrin.scaleFactor
            focusPolicy: Qt.NoFocus
            onClicked: keyboard.open()

            background: Rectangle {
                radius: 16 * Style.tavrin.scaleFactor
                border.color: root.isError ? Style.tavrin.error : "#6d6d6d"
            }

            contentItem: TavText {
                text: root.text || root.placeholder
                color: root.isError ? Style.tavrin.error : root.text ? Style.tavrin.surfaceOn : Style.tavrin.lightGray
                horizontalAlignment: Text.AlignLeft
                wrapMode: Text.NoWrap
                elide: Text.ElideLeft
            }
        }

        TavText {
            id: complaint
            x: field.x
            y: field.y + field.height + 8 * Style.tavrin.scaleFactor
            width: field.width
            opacity: root.isError ? 1 : 0
            size: 16
            color: Style.tavrin.error
            font.weight: Font.Medium

            Behavior on opacity { NumberAnimation { duration: 300 } }
        }

        Pill {
            id: button
            objectName: "nextButton"
            anchors.horizontalCenter: parent.horizontalCenter
            y: 580 * Style.tavrin.scaleFactor
            width: 332 * Style.tavrin.scaleFactor
            size: 32
            onClicked: root.submitted()
        }
    }

    KeyboardDrawer {
        id: keyboard
        // Beside the popup, so that it comes from the edge of the window.
        parent: root.parent
        z: root.z + 1
        onAdd: root.text += text
        onRemoveClicked: root.text = root.text.slice(0, -1)
        onContinueClicked: root.keyboardContinued()
    }

    Behavior on height { NumberAnimation { duration: 250 } }
}
