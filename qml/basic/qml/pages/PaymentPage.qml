import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// Shown while the card terminal leads the guest.
ColumnPage {
    id: root

    readonly property string imageSource: Style.imagePath + "pinpad.png"
    readonly property bool hasImage: picture.resolvedSource === imageSource

    Gap { size: 120 }
    Logo {}
    Gap {}

    Caption {
        text: qsTr("Follow instruction on pinpad")
    }

    Gap { size: 64 }

    ThemeImage {
        id: picture
        themeFile: "pinpad.png"
        fallback: "pinpad.svg"
    }

    Gap {}
    ThemeImage { fallback: "chevron.svg" }
    Gap { size: 50 }
}
