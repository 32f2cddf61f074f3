import QtQuick 2.15
import "qrc:/components"

// The name on a card that has little room for it. One that needs a smaller size than `size` has the whole row take it.
NameText {
    id: root

    // In pixels
    readonly property real fittingSize: ruler.fontInfo.pixelSize
    // The smallest `fittingSize` of the row that the card stands in
    property real rowSize: fittingSize

    font.pixelSize: Math.min(fittingSize, rowSize)
    maximumLineCount: 2
    lineHeight: 0.85
    wrapMode: Text.WordWrap

    NameText {
        id: ruler
        anchors.fill: parent
        visible: false
        text: root.text
        size: root.size
        maximumLineCount: root.maximumLineCount
        lineHeight: root.lineHeight
        wrapMode: root.wrapMode
        fontSizeMode: Text.Fit
        minimumPixelSize: 16 * Style.tavrin.fontScaleFactor
    }
}
