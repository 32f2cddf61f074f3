import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// One step of a `StepBar`: what was chosen in it, or else its number, above its name.
Item {
    id: root

    // An array.
    property var contentModel: []
    // Gets its item as `product`.
    property Component delegate: ModifierDelegate {}
    property alias name: label.text
    property int index
    property real modifierWidth: 100 * Style.scaleFactor
    property real modifierHeight: 100 * Style.scaleFactor
    property real horizontalSpacing: 16 * Style.scaleFactor
    property int maxColumns: 1
    property bool isSelected: false
    readonly property int count: contentModel.length
    readonly property int columns: Math.max(1, Math.min(count, maxColumns))

    // `index` is -1 for the placeholder.
    signal modifierClicked(int groupIndex, int index)

    function update() {
        contentModelChanged()
    }

    function errorSignalize() {
        flash.restart()
    }

    function getImageGeometry() {
        return Qt.rect(tiles.x, 0, modifierWidth, modifierHeight)
    }

    objectName: "step"
    // A long word of the name gets some room beside a single tile.
    implicitWidth: Math.max(tiles.width, Math.min(Math.ceil(nameMetrics.advanceWidth), 1.4 * modifierWidth))
    implicitHeight: modifierHeight + 44 * Style.scaleFactor

    Rectangle {
        id: alarm
        anchors.fill: parent
        anchors.margins: -8 * Style.scaleFactor
        radius: 20 * Style.scaleFactor
        color: "#FFFE8589"
        opacity: 0

        SequentialAnimation on opacity {
            id: flash
            running: false

            NumberAnimation { to: 1; duration: 500 }
            PauseAnimation { duration: 500 }
            NumberAnimation { to: 0; duration: 500 }
        }
    }

    Item {
        id: tiles

        readonly property real pitch: root.modifierWidth + root.horizontalSpacing

        x: (root.width - width) / 2
        width: root.columns * pitch - root.horizontalSpacing
        height: root.modifierHeight

        Rectangle {
            anchors.fill: parent
            visible: root.count === 0
            radius: 16 * Style.scaleFactor
            color: Style.surfaceHighest

            CardText {
                anchors.centerIn: parent
                text: root.index + 1
                size: 40
                font.bold: true
            }
        }

        Repeater {
            model: Math.min(root.count, root.maxColumns)

            Loader {
                x: model.index * tiles.pitch
                width: root.modifierWidth
                height: root.modifierHeight
                sourceComponent: root.delegate
                onLoaded: item.product = Qt.binding(() => root.contentModel[model.index] || null)
            }
        }
    }

    CardText {
        id: label
        anchors.fill: parent
        anchors.topMargin: tiles.height + 4 * Style.scaleFactor
        color: root.isSelected ? Style.primaryOn : Style.surfaceOn
    }

    TextMetrics {
        id: nameMetrics
        text: label.text
        font: label.font
    }

    MouseArea {
        anchors.fill: parent
        onClicked: root.modifierClicked(root.index, Math.min(root.count - 1, Math.max(0, Math.floor(mouse.x / tiles.pitch))))
    }
}
