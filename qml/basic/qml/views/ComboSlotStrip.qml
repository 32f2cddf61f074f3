import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// The pictures of the dishes that are chosen for a combo; one of them can be selected.
Item {
    id: root

    property QtObject groups: null
    property string emptyText
    // -1: none is selected.
    property int currentIndex: -1
    readonly property QtObject selectedDish: groups && currentIndex >= 0 ? groups.get(currentIndex).activeDish : null

    readonly property real margin: 10 * Style.scaleFactor
    readonly property real cellSize: width / (list.count > 5 ? 5.5 : 5) - list.spacing

    component Fade: Rectangle {
        property bool atStart

        x: atStart ? 0 : parent.width - width
        width: 50 * Style.scaleFactor
        height: parent.height
        rotation: atStart ? 0 : 180
        gradient: Gradient {
            orientation: Gradient.Horizontal

            GradientStop { position: 0; color: Style.surfaceLow }
            GradientStop { position: 1; color: Qt.rgba(Style.surfaceLow.r, Style.surfaceLow.g, Style.surfaceLow.b, 0) }
        }
    }

    implicitHeight: cellSize + 2 * margin
    clip: true

    ListView {
        id: list
        anchors.centerIn: parent
        width: Math.min(root.width - 2 * root.margin, count * (root.cellSize + spacing) - spacing)
        height: root.cellSize
        orientation: ListView.Horizontal
        spacing: 2 * root.margin
        interactive: count > 5
        displayMarginBeginning: root.margin
        displayMarginEnd: root.margin
        model: root.groups
        currentIndex: root.currentIndex
        highlight: SelectionFrame {}
        highlightMoveDuration: 300
        highlightMoveVelocity: -1
        highlightResizeDuration: 300

        delegate: Rectangle {
            id: slot

            readonly property QtObject dish: model.qtObject.activeDish

            objectName: "comboSlot"
            width: root.cellSize
            height: width
            radius: 16 * Style.scaleFactor
            color: Style.surfaceHigh

            CardPicture {
                anchors.fill: parent
                visible: slot.dish !== null
                source: slot.dish ? Style.mediaImage(slot.dish.imageId) : ""
                radius: slot.radius
            }

            Caption {
                anchors.fill: parent
                anchors.margins: root.margin
                visible: slot.dish === null
                text: root.emptyText
                size: 26
                wrapMode: Text.WordWrap
                fontSizeMode: Text.Fit
                color: Style.surfaceVariantOn
            }

            MouseArea {
                anchors.fill: parent
                enabled: slot.dish !== null
                onClicked: root.currentIndex = index
            }
        }
    }

    Fade {
        atStart: true
        visible: list.interactive && !list.atXBeginning
    }

    Fade {
        visible: list.interactive && !list.atXEnd
    }
}
