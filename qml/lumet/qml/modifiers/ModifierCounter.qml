import QtQuick 2.15
import "qrc:/components"
import "../blocks"

Item {
    id: root

    property int amount

    signal minusClicked()
    signal plusClicked()

    component StepButton: Button {
        readonly property bool isGlass: Style.lumet.modifierButton.a === 0

        anchors.bottom: parent.bottom
        width: 70 * Style.scaleFactor
        height: width
        radius: width / 2
        shadowEnabled: false
        palette.button: isGlass ? "#60FFFFFF" : "#50000000"
        startColor: isGlass ? "#60808080" : Style.lumet.modifierButton
        endColor: isGlass ? "#60FFFFFF" : Style.lumet.modifierButton
        borderColor: "#666666"
        icon.color: pressed ? Style.lumet.modifierButtonTextActive : Style.lumet.modifierButtonText
        onDoubleClicked: clicked()
    }

    implicitHeight: 75 * Style.scaleFactor
    onAmountChanged: if (visible) pop.restart()

    StepButton {
        objectName: "minusButton"
        icon.source: "qrc:/lumet/icons/minus_32px.svg"
        onClicked: root.minusClicked()
    }

    Caption {
        id: number

        anchors.bottom: parent.bottom
        width: root.width
        height: 70 * Style.scaleFactor
        text: root.amount
        color: Style.lumet.modifierActiveText
        size: 40
    }

    StepButton {
        objectName: "plusButton"
        anchors.right: parent.right
        icon.source: "qrc:/lumet/icons/plus_32px.svg"
        onClicked: root.plusClicked()
    }

    SequentialAnimation {
        id: pop

        NumberAnimation { target: number; property: "scale"; to: 1.2; duration: 75 }
        NumberAnimation { target: number; property: "scale"; to: 1; duration: 75 }
    }
}
