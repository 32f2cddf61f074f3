import QtQuick 2.15
import ".."
import "impl"

Item {
    id: root

    property string instructionTextDefault: qsTr("Please take the receipt\n and contact a cashier")
    property string instructionTextPreorder: qsTr("Failed to place your order, please contact the cashier")
    property color textColor: Style.text
    property alias background: backgroundLoader.sourceComponent

    implicitWidth: Style.calculatedWindowWidth
    implicitHeight: Style.calculatedWindowHeight

    Loader {
        id: backgroundLoader
        anchors.fill: parent
        sourceComponent: Rectangle { color: Style.background }
    }

    PageText {
        anchors.bottom: instruction.top
        anchors.bottomMargin: 20 * Style.scaleFactor
        visible: !machine.getPreorder
        text: qsTr("Placing order was not successful")
        color: root.textColor
    }

    PageText {
        id: instruction
        anchors.verticalCenter: parent.verticalCenter
        text: machine.getPreorder ? root.instructionTextPreorder : root.instructionTextDefault
        color: root.textColor
        font.pixelSize: 50 * Style.scaleFactor
    }
}
