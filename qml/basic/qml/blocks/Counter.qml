import QtQuick 2.15
import "qrc:/components"

Item {
    id: root

    property alias count: label.text
    property bool minusEnabled: true
    property bool plusEnabled: true
    property alias minusVisible: minus.visible
    property alias plusVisible: plus.visible
    property alias fontSize: label.size

    signal minusClicked()
    signal plusClicked()

    implicitWidth: 2 * height + Math.max(label.implicitWidth + 24 * Style.scaleFactor, 64 * Style.scaleFactor)
    implicitHeight: 48 * Style.scaleFactor

    RoundButton {
        id: minus
        objectName: "minusButton"
        implicitWidth: root.height
        icon.source: "qrc:/basic/img/minus.svg"
        opacity: root.minusEnabled ? 1 : 0.5
        // It stays enabled, or the touch would go through to the card under it.
        onClicked: if (root.minusEnabled) root.minusClicked()
        onDoubleClicked: clicked()
    }

    CardText {
        id: label
        anchors.centerIn: parent
        size: 25
    }

    RoundButton {
        id: plus
        objectName: "plusButton"
        anchors.right: parent.right
        implicitWidth: root.height
        icon.source: "qrc:/basic/img/plus.svg"
        opacity: root.plusEnabled ? 1 : 0.5
        onClicked: if (root.plusEnabled) root.plusClicked()
        onDoubleClicked: clicked()
    }
}
