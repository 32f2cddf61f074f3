import QtQuick 2.15
import "qrc:/components"

// A glass popup in the middle of the window, whose children stand centred one below the other.
GlassPopup {
    id: root

    default property alias content: column.data
    // The tab in the corner, which is left out without a text
    readonly property alias corner: corner
    // Hangs under the frame: keys, or an arrow to a device.
    property alias below: hanger.data
    // In design pixels: the free space above the frame, and between the frame and what hangs under it
    property real topGap: 0
    property real belowGap: 0
    // Hangs over the top right corner.
    readonly property alias ornament: ornament

    signal cornerClicked()

    anchors.centerIn: parent
    width: 800 * Style.scaleFactor
    // A screen that is too low for it all takes from this space, not from the keys.
    topPadding: Math.max(0, Math.min(topGap * Style.scaleFactor,
            Style.calculatedWindowHeight - column.height - bottomPadding))
    topInset: topPadding
    bottomPadding: belowGap * Style.scaleFactor + hanger.height
    bottomInset: bottomPadding

    contentItem: Item {
        implicitHeight: column.height

        Picture {
            id: ornament
            x: Math.min(parent.width - width * 0.55, Style.calculatedWindowWidth - root.x - width)
            y: -height * 0.45
        }

        CentredColumn {
            id: column
            anchors.horizontalCenter: parent.horizontalCenter
        }

        PopupCancelButton {
            id: corner
            visible: text !== ""
            onClicked: root.cornerClicked()
        }

        CentredColumn {
            id: hanger
            anchors.horizontalCenter: parent.horizontalCenter
            y: column.height + root.belowGap * Style.scaleFactor
        }
    }
}
