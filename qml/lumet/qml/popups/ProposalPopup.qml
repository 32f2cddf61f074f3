import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../views"

// Proposes goods under a title. The way to decline hangs below the frame.
Dialogue {
    id: root

    property alias title: title.text
    property alias titleColor: title.color
    readonly property alias grid: grid

    signal declined()

    width: 880 * Style.scaleFactor
    belowGap: 62

    below: GlassButton {
        kind: GlassButton.Skip
        box: Qt.size(250, 80)
        fontSize: 25
        palette.buttonText: "white"
        text: qsTr("No, thanks")
        onClicked: root.declined()
    }

    Heading {
        id: title

        span: 700
        topPadding: 33 * Style.scaleFactor
        bottomPadding: 40 * Style.scaleFactor - grid.topMargin
        font.weight: Font.Bold
    }

    CardGrid { id: grid }

    Gap { size: grid.bottomMargin > 0 ? 1 : 23 }
}
