import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// A centred line or two on a card. What does not fit is cut off with an ellipsis.
Base.PlainText {
    // In design pixels.
    property real size: 16

    font.pixelSize: size * Style.fontScaleFactor
    color: Style.surfaceOn
    horizontalAlignment: Text.AlignHCenter
    verticalAlignment: Text.AlignVCenter
    wrapMode: Text.Wrap
    maximumLineCount: 2
    elide: Text.ElideRight
}
