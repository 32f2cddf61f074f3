import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../delegates"

// An option. A tap takes one more; one that can be had only once is given back by the next.
Tile {
    id: root

    required property url imageSource
    required property string name
    required property string price
    required property int amount
    required property int maxAmount
    readonly property bool isOneAmountMode: maxAmount === 1
    readonly property bool isCountChangableState: amount > 0 && !isOneAmountMode
    readonly property alias image: face.image
    readonly property alias bottomBackground: face.bottomBackground
    readonly property bool isFlashing: flash.running
    readonly property color textColor: amount > 0 ? Style.lumet.modifierActiveText : Style.lumet.modifierText
    // 1 while the counter is shown
    property real unfolded: isCountChangableState ? 1 : 0

    signal minusClicked()
    signal plusClicked()

    function advise() {
        flashIn(Style.lumet.warnColorHighOpacity, Style.lumet.warnColorLowOpacity)
    }

    function refuse() {
        flashIn(Style.lumet.cancelButtonHighOpacity, Style.lumet.cancelButtonLowOpacity)
    }

    function flashIn(startColor, endColor) {
        flash.stop()
        flashColors.startColor = face.restingStartColor
        flashColors.endColor = face.restingEndColor
        flash.startColorA = startColor
        flash.endColorA = endColor
        flash.start()
    }

    implicitWidth: 235 * Style.scaleFactor
    implicitHeight: 320 * Style.scaleFactor
    padding: 10 * Style.scaleFactor
    pressDuration: 125
    onAmountChanged: flash.stop()
    onClicked: isOneAmountMode && amount === 1 ? minusClicked() : plusClicked()

    Behavior on unfolded {
        NumberAnimation { duration: 100; easing.type: Easing.OutQuad }
    }

    background: ChoiceBackground {
        id: face

        imageSource: root.imageSource
        topBackgroundHeight: (235 - 70 * root.unfolded) * Style.scaleFactor
        bottomBackgroundHeight: (200 + 20 * root.unfolded) * Style.scaleFactor
        bottomBackgroundImage: isChosen ? "ActiveModifierBack.png" : "ModifierBack.png"
        isChosen: root.amount > 0
        chosenColor: Style.lumet.acceptButtonLowOpacity
        chosenBorderColor: Style.lumet.acceptButton
        startColor: flash.running ? flashColors.startColor : restingStartColor
        endColor: flash.running ? flashColors.endColor : restingEndColor
    }

    contentItem: Item {
        CardLabel {
            anchors.bottom: priceLabel.top
            anchors.bottomMargin: 3 * Style.scaleFactor
            height: 52 * Style.scaleFactor
            text: root.name
            color: root.textColor
            size: 24
        }

        CardLabel {
            id: priceLabel

            anchors.bottom: counter.top
            height: 20 * Style.scaleFactor
            text: root.price
            color: root.textColor
            size: 20
            font.weight: Font.Bold
            elide: Text.ElideNone
        }

        ModifierCounter {
            id: counter

            anchors.bottom: parent.bottom
            width: parent.width
            height: implicitHeight * root.unfolded
            visible: root.unfolded > 0
            opacity: root.unfolded
            amount: root.amount
            onMinusClicked: root.minusClicked()
            onPlusClicked: root.plusClicked()
        }
    }

    QtObject {
        id: flashColors

        property color startColor
        property color endColor
    }

    NotificationAnimation {
        id: flash

        target: flashColors
        startColorA: "transparent"
        endColorA: "transparent"
        startColorB: face.restingStartColor
        endColorB: face.restingEndColor
    }
}
