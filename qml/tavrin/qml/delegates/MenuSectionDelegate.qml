import QtQuick 2.15
import "qrc:/components"
import ".."
import "../blocks"

// The title of a category in the menu.
Item {
    property alias text: name.text

    height: 73 * Style.tavrin.scaleFactor

    NameText {
        id: name
        width: Math.min(implicitWidth, parent.width)
        height: 32 * Style.tavrin.scaleFactor
        size: 26
        color: Style.tavrin.primaryOn
        font.family: Fonts.section
        wrapMode: Text.NoWrap
    }

    Rectangle {
        y: name.height + 5 * Style.tavrin.scaleFactor
        width: name.width
        height: 4 * Style.tavrin.scaleFactor
        radius: 15 * Style.tavrin.scaleFactor
        color: Style.tavrin.primary
    }
}
