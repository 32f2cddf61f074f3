import QtQuick 2.15
import ".."
import "../buttons"

// The footer of the older pages, with a button at each side.
Item {
    id: root

    property alias redButtonText: left.text
    property alias grenButtontext: right.text
    property alias leftButtonVisible: left.visible
    property alias rightButtonVisible: right.visible
    property color colorLeftButton: Style.cancelButton
    property color colorRightButton: Style.acceptButton
    property alias borderLeftButton: left.border
    property alias borderRightButton: right.border
    property alias colorTextLeftButton: left.fontColor
    property alias colorTextRightButton: right.fontColor
    property bool leftButtonisActive: true
    property bool rightButtonisActive: true
    property bool rightButtonEnabled: true
    property alias leftButtonWidth: left.width
    property alias righButtonWidth: right.width
    property alias footerBlockColor: panel.color
    property alias footerBlockBorder: panel.border
    property real butRadius: 20 * Style.scaleFactor

    signal leftButtonPressed()
    signal rightButtonPressed()

    width: Style.calculatedWindowWidth
    height: 120 * Style.scaleFactor

    Rectangle {
        id: panel
        width: parent.width
        height: parent.height + radius
        radius: 20 * Style.scaleFactor
        color: Style.elementBackground
    }

    BaseButton {
        id: left
        x: 20 * Style.scaleFactor
        anchors.verticalCenter: parent.verticalCenter
        width: 300 * Style.scaleFactor
        height: 75 * Style.scaleFactor
        radius: root.butRadius
        enabled: root.leftButtonisActive
        color: root.leftButtonisActive ? root.colorLeftButton : Style.disabledButton
        fontColor: Style.buttonsText
        textSize: 30 * Style.scaleFactor
        onButtonPressed: root.leftButtonPressed()
    }

    BaseButton {
        id: right
        x: parent.width - width - left.x
        anchors.verticalCenter: parent.verticalCenter
        width: 300 * Style.scaleFactor
        height: left.height
        radius: root.butRadius
        enabled: root.rightButtonisActive && root.rightButtonEnabled
        color: root.rightButtonisActive ? root.colorRightButton : Style.disabledButton
        fontColor: Style.buttonsText
        textSize: left.textSize
        onButtonPressed: root.rightButtonPressed()
    }
}
