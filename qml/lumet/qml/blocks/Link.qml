import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"

// Underlined text, with room around it for a finger.
T.AbstractButton {
    id: root

    property alias color: label.color

    implicitWidth: implicitContentWidth + leftPadding + rightPadding
    implicitHeight: implicitContentHeight + topPadding + bottomPadding
    padding: 20 * Style.scaleFactor
    focusPolicy: Qt.NoFocus

    contentItem: Caption {
        id: label
        width: implicitWidth
        text: root.text
        size: 20
        wrapMode: Text.NoWrap
        font.underline: true
        opacity: root.pressed ? 0.6 : 1
    }
}
