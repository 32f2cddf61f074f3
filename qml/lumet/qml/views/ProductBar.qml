import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../selectors"

// The sizes of a dish, and the button that takes it at its present sum.
Item {
    id: root

    property alias sourceItem: pill.sourceItem
    property alias sizesModel: sizes.model
    property real sum
    property bool canAdd: true

    signal addClicked()

    implicitWidth: row.width + 16 * Style.scaleFactor
    implicitHeight: 82 * Style.scaleFactor

    GlassPanel {
        id: pill

        anchors.fill: parent
        visible: sizes.visible
        radius: height / 2
        color: Style.lumet.sizeSelectorBackground

        // A touch beside a size must not reach the option that lies under the bar.
        MouseArea { anchors.fill: parent }
    }

    Row {
        id: row

        anchors.centerIn: parent
        spacing: 60 * Style.scaleFactor

        ChoiceSelector {
            id: sizes

            height: addButton.height
            visible: itemCount > 0
            isSize: true
            maxTotalItemsWidth: 620 * Style.scaleFactor
            palette.window: "transparent"
            onDropWidget: forceLayoutForSize()
        }

        GlassButton {
            id: addButton

            objectName: "addButton"
            box: Qt.size(310, 66)
            radius: height / 2
            enabled: root.canAdd
            opacity: 1
            palette.button: Style.lumet.acceptButtonHighOpacity
            palette.buttonText: "white"
            fontSize: 24
            // A dish of a combo may cost nothing more.
            text: root.sum === 0 ? qsTr("Add") : "%1 %2".arg(root.sum.toFixed(2)).arg(core.theme.currencyLabel)
            onClicked: root.addClicked()
        }
    }
}
