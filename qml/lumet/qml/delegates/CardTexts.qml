import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// The name at the bottom of a card, and a short line under it.
Item {
    property alias name: nameLabel.text
    property alias note: noteLabel.text

    CardLabel {
        id: nameLabel

        anchors.bottom: noteLabel.top
        height: 58 * Style.scaleFactor
        size: 24
    }

    CardLabel {
        id: noteLabel

        anchors.bottom: parent.bottom
        height: 24 * Style.scaleFactor
        size: 20
        maximumLineCount: 1
    }
}
