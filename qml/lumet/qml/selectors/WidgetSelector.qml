import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// A line of sizes or options on a glass pill.
Item {
    id: root

    property alias model: selector.model
    readonly property alias selector: selector
    property alias sourceItem: pill.sourceItem
    property alias colorForBg: pill.color
    property alias isSize: selector.isSize

    // The options do not fit. Sizes are made smaller instead.
    signal dropWidget()

    implicitWidth: selector.width + 16 * Style.scaleFactor
    implicitHeight: 80 * Style.scaleFactor

    GlassPanel {
        id: pill

        anchors.fill: parent
        visible: selector.itemCount > 0
        radius: height / 2
        color: "#33000000"
        borderGradientAngle: -25
    }

    ChoiceSelector {
        id: selector

        anchors.centerIn: parent
        height: root.height - 16 * Style.scaleFactor
        palette.window: "transparent"
        onDropWidget: isSize ? forceLayoutForSize() : root.dropWidget()
    }
}
