import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "../blocks"

// A text that is typed on the letter keyboard.
Entry {
    id: root

    property alias keyboard: keyboard

    fieldWidth: 880 * Style.scaleFactor
    input.font.pixelSize: 40 * Style.fontScaleFactor

    AnimatedKeyboard {
        id: keyboard
        Layout.alignment: Qt.AlignHCenter
        delegatePreferredWidth: 74 * Style.scaleFactor
        delegatePreferredHeight: 100 * Style.scaleFactor
        spacing: 8 * Style.scaleFactor
        onAdd: {
            root.typed()
            root.input.add(text)
        }
        onRemoveClicked: {
            root.typed()
            root.input.remove()
        }
    }

    Gap {}
}
