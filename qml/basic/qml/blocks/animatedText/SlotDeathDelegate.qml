import QtQuick 2.15
import "qrc:/components"

// The copy of an erased character: it falls, fades and destroys itself.
SlotTextDelegate {
    id: root

    property int duration: 200
    property real progress: 0

    opacity: 1 - progress
    transform: Translate { y: 30 * Style.scaleFactor * root.progress }

    NumberAnimation on progress {
        to: 1
        duration: root.duration
        onFinished: root.destroy()
    }
}
