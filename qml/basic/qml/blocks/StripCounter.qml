import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// A counter for a small card, where each half of the strip is a button.
Item {
    id: root

    property alias count: label.text
    property color color: Style.primary
    property bool minusVisible: true
    property bool plusVisible: true

    signal minusClicked()
    signal plusClicked()

    component Half: AbstractButton {
        id: half

        property bool atRight: false

        x: atRight ? width : 0
        width: parent.width / 2
        height: parent.height
        onDoubleClicked: clicked()

        Base.ColoredImage {
            x: half.atRight ? half.width - width - 14 * Style.scaleFactor : 14 * Style.scaleFactor
            anchors.verticalCenter: parent.verticalCenter
            width: 28 * Style.scaleFactor
            height: width
            scale: half.pressed ? 0.8 : 1
            source: half.icon.source
            color: half.icon.color
        }
    }

    Half {
        objectName: "minusButton"
        icon.source: "qrc:/basic/img/minus.svg"
        icon.color: root.color
        opacity: root.minusVisible ? 1 : 0
        onClicked: if (root.minusVisible) root.minusClicked()
    }

    CardText {
        id: label
        anchors.centerIn: parent
        size: 22
        font.weight: Font.Medium
        color: root.color
    }

    Half {
        objectName: "plusButton"
        atRight: true
        icon.source: "qrc:/basic/img/plus.svg"
        icon.color: root.color
        opacity: root.plusVisible ? 1 : 0
        onClicked: if (root.plusVisible) root.plusClicked()
    }
}
