import QtQuick 2.15
import "../blocks"
import "../keyboards"

// Where to bring the order: the number of a locator, or the guest's name.
Dialogue {
    id: root

    property int minCodeLength: 1
    property int maxCodeLength: 3
    readonly property bool numberMode: settings.locatorMode === "number"

    signal back()
    signal next(string code)
    signal withoutLocatorClicked()

    function reset() {
        entry.clear()
    }

    topGap: 310
    belowGap: 160
    corner.text: settings.canSkipLocatorPage ? qsTr("Skip") : qsTr("Back")
    ornament.box: Qt.size(228, 190)
    ornament.builtIn: numberMode ? "qrc:/basic/img/locator.svg" : "qrc:/lumet/img/locator_name.svg"

    onCornerClicked: settings.canSkipLocatorPage ? withoutLocatorClicked() : back()
    onClosed: reset()

    below: [
        NumpadPanel { visible: root.numberMode; field: entry },
        NamePanel { visible: !root.numberMode; field: entry }
    ]

    Gap { size: 130 }
    Heading { text: root.numberMode ? qsTr("Enter the locator number") : qsTr("Enter your name"); span: 540 }
    Gap { size: 77 }

    EntryField {
        id: entry
        mask: root.numberMode ? " - - - " : ""
        maxLength: root.numberMode ? root.maxCodeLength : 15
        placeholder: root.numberMode ? "" : qsTr("Name")
    }

    Gap { size: 77 }

    GlassButton {
        text: qsTr("Next")
        busy: !storage.synchronized || machine.AUTH_PROC
        enabled: entry.text.trim().length >= root.minCodeLength && !busy
        onClicked: root.next(entry.text.trim())
    }

    Gap { size: 80 }
}
