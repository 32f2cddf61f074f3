import QtQuick 2.15
import "qrc:/components"

Item {
    id: root

    property alias count: label.text
    property bool minusEnabled: true
    property bool plusEnabled: true

    signal minusClicked()
    signal plusClicked()

    component Step: TavButton {
        width: height
        height: parent.height
        radius: height / 2
        horizontalPadding: 0
        opacity: enabled ? 1 : 0.5
        icon.width: height * 0.6
        icon.height: height * 0.6
        // Or the second of two quick taps is lost, on a touch screen that acts as a mouse.
        onDoubleClicked: clicked()
    }

    implicitWidth: 140 * Style.tavrin.scaleFactor
    implicitHeight: 42 * Style.tavrin.scaleFactor

    // A touch on a disabled step must not reach the card, which would take it for "one more".
    MouseArea { anchors.fill: parent }

    Step {
        objectName: "minusButton"
        enabled: root.minusEnabled
        icon.source: "qrc:/basic/img/minus.svg"
        onClicked: root.minusClicked()
    }

    TavText {
        id: label
        anchors.centerIn: parent
        size: 25
    }

    Step {
        objectName: "plusButton"
        anchors.right: parent.right
        enabled: root.plusEnabled
        icon.source: "qrc:/basic/img/plus.svg"
        onClicked: root.plusClicked()
    }
}
