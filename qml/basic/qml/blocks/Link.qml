import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// Underlined text, with room around it for a finger.
AbstractButton {
    id: root

    Layout.alignment: Qt.AlignHCenter
    padding: 20 * Style.scaleFactor

    contentItem: Caption {
        text: root.text
        size: 20
        font.underline: true
        opacity: root.pressed ? 0.6 : 1
    }
}
