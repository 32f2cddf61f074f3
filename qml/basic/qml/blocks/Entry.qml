import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// A field under its title, with room for a complaint. The keys come after it.
ColumnLayout {
    id: root

    property alias title: title.text
    property alias text: field.text
    property alias input: field.input
    property alias fieldWidth: field.implicitWidth
    property bool isError: false
    property string errorText

    // The guest has pressed a key.
    signal typed()

    spacing: 0

    Gap {}

    Caption {
        id: title
        visible: text !== ""
        markup: true
        color: Style.surfaceOn
    }

    Gap { size: 48 }

    EntryField {
        id: field
        input.isError: root.isError
    }

    Caption {
        Layout.preferredHeight: 90 * Style.scaleFactor
        text: root.isError ? root.errorText : ""
        markup: true
        size: 20
        color: Style.error
    }
}
