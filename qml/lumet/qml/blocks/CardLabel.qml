import QtQuick 2.15
import "qrc:/components"

// A name or a price in the few lines that a card has for it.
Caption {
    // In design pixels
    property real leading: size

    width: parent ? parent.width : 0
    color: Style.lumet.cardText
    font.weight: Font.DemiBold
    lineHeightMode: Text.FixedHeight
    lineHeight: leading * Style.fontScaleFactor
    maximumLineCount: 2
    elide: Text.ElideRight
}
