import QtQuick 2.15
import "qrc:/components"

// The name on a card that has little room for it. One that needs a smaller size than `size` has the whole row take it.
Item {
    id: root

    property string text
    // In design pixels
    property real size: 24
    property real lineHeight: 0.85
    // Both in pixels
    readonly property real fittingSize: ruler.fontInfo.pixelSize
    // The smallest `fittingSize` of the row that the card stands in
    property real rowSize: fittingSize

    component Lines: NameText {
        anchors.fill: parent
        maximumLineCount: 2
        wrapMode: Text.WordWrap
    }

    Lines {
        id: ruler
        visible: false
        text: root.text
        size: root.size
        lineHeight: root.lineHeight
        fontSizeMode: Text.Fit
        minimumPixelSize: 16 * Style.tavrin.fontScaleFactor
    }

    Lines {
        text: root.text
        font.pixelSize: Math.min(root.fittingSize, root.rowSize)
        lineHeight: root.lineHeight
    }
}
