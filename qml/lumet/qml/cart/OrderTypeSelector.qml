import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../selectors"

// Shows how the order is collected. A tap only asks for the other way.
LineSelector {
    id: root

    property bool inside

    signal chosen(bool inside)

    implicitHeight: 60 * Style.scaleFactor
    model: [true, false].filter(isInside => isInside ? settings.dineInEnabled : settings.carryOutEnabled)
    currentIndex: inside ? 0 : itemCount - 1
    spacing: 0
    minItemWidth: 250 * Style.scaleFactor
    leftItemPadding: 0
    rightItemPadding: 0

    background: RectangleImproved {
        radius: 20 * Style.scaleFactor
        color: "#ECECEC"
        borderWidth: Style.borderWidthValue
        borderGradient: ["#88FFFFFF", "#00FFFFFF", "#88FFFFFF"]
        borderGradientAngle: Glass.glintAngle
    }

    highlight: Rectangle {
        radius: 20 * Style.scaleFactor
        color: Style.lumet.cartOrderTypeButton

        Base.Shadow {
            blur: 10 * Style.scaleFactor
            color: "#20000000"
        }
    }

    delegate: LineSelector.DefaultDelegate {
        required property bool modelData

        context: root
        text: modelData ? qsTr("Here") : qsTr("To Go")
        textColor: Style.lumet.cartOrderTypeText
        onClicked: root.chosen(modelData)
    }
}
