import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// The background of a card that can be chosen: dark, and lit from below when it is.
CardBackground {
    id: root

    property bool isChosen: false
    property color chosenColor
    property color chosenBorderColor
    readonly property color restingStartColor: isChosen ? "#A0000000" : "#60000000"
    readonly property color restingEndColor: isChosen ? chosenColor : "#60000000"
    property color startColor: restingStartColor
    property color endColor: restingEndColor

    isFullBackground: false
    bottomBackgroundColor: "black"
    bottomBackground.borderGradient: isChosen ? null : Glass.glint
    bottomBackground.borderColor: chosenBorderColor
    bottomBackground.borderWidth: isChosen ? 2 * Style.scaleFactor : Style.borderWidthValue
    bottomBackground.gradient: Gradient {
        GradientStop { position: 0; color: root.startColor }
        GradientStop { position: 1; color: root.endColor }
    }
}
