import QtQuick 2.15
import "qrc:/components/base" as Base

// One character of an AnimatedText.
Base.PlainText {
    id: root

    // 0: it is there at once.
    property int fadeDuration: 0

    horizontalAlignment: Text.AlignHCenter
    verticalAlignment: Text.AlignVCenter

    NumberAnimation on opacity {
        id: fade
        running: false
        from: 0
        to: 1
        duration: root.fadeDuration
    }

    // No binding: a change of language evaluates each one anew, and would blank what is typed.
    Component.onCompleted: if (fadeDuration > 0) fade.start()
}
