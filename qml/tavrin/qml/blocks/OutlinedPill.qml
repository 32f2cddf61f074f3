import QtQuick 2.15
import "qrc:/components"

// The small button on a card.
TavButton {
    id: root

    property bool filled: false
    property color ringColor: Style.tavrin.primary

    implicitWidth: 140 * Style.tavrin.scaleFactor
    implicitHeight: 42 * Style.tavrin.scaleFactor
    horizontalPadding: 8 * Style.tavrin.scaleFactor
    size: 24
    waveStartColor: Style.tavrin.backgroundOn
    waveFinishColor: filled ? "#cd9d27" : Style.tavrin.primary
    contentItemText.wrapMode: Text.NoWrap
    contentItemText.fontSizeMode: Text.HorizontalFit

    background: Background {
        radius: height / 2
        color: root.filled ? Style.tavrin.primary : Style.tavrin.background
        border.width: 2 * Style.tavrin.scaleFactor
        border.color: root.ringColor
        shadowEnabled: false

        Behavior on color { ColorAnimation { duration: 150 } }
    }
}
