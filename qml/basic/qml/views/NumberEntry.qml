import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// A number that is typed on the keypad.
Entry {
    id: root

    // A digit after a refusal starts a new number: for codes, which fill their field.
    property bool restartsAfterError: false

    input.preferredDelegateWidth: 27 * Style.fontScaleFactor

    NumpadView {
        buttonColor: Style.surfaceLowest
        onNumClicked: {
            if (root.isError && root.restartsAfterError)
                root.input.clear()
            root.typed()
            root.input.add(num)
        }
        onRemoveClicked: {
            root.typed()
            root.input.remove()
        }
        onClearClicked: {
            root.typed()
            root.input.clear()
        }
    }

    Gap {}
}
