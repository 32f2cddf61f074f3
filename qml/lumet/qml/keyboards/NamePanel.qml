import QtQuick 2.15
import "../blocks"

// The keyboard for names on its glass, typing into a field.
KeyPanel {
    id: root

    property EntryField field

    MyAnimatedKeyboard {
        buttonColor: Glass.darkGrey
        startWithUpperCase: true
        onAdd: root.field.add(text)
        onRemoveClicked: root.field.remove()
    }
}
