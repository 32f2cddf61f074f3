import QtQuick 2.15
import "../blocks"

// The numeric pad on its glass, typing into a field.
KeyPanel {
    id: root

    property EntryField field

    MyNumpadView {
        buttonColor: Glass.darkGrey
        onNumClicked: root.field.add(num)
        onRemoveClicked: root.field.remove()
        onClearClicked: root.field.clear()
    }
}
