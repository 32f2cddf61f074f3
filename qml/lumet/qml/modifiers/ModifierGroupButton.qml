import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/basic/qml/blocks" as Basic
import "../blocks"

// Opens a group, and shows what is chosen in it.
T.AbstractButton {
    id: root

    property ShownItemsModel sourceModel
    property bool isActive: false
    property real targetWidth: 100 * Style.scaleFactor
    property real targetHeight: 100 * Style.scaleFactor

    readonly property var selected: Array.from({ length: sourceModel ? sourceModel.count : 0 }, (_, row) => sourceModel.get(row))
        .filter(modifier => modifier && modifier.amount > 0)
    readonly property int count: selected.length
    readonly property var model: selected.slice(0, 4)
    // For one to four pictures: their side and their corners, in design pixels
    readonly property var heap: [
        { side: 100, places: [[0, 0]] },
        { side: 60, places: [[-20, 10], [40, 10]] },
        { side: 50, places: [[-10, 30], [40, 30], [15, -20]] },
        { side: 50, places: [[-10, 30], [40, 30], [-10, -20], [40, -20]] }
    ][Math.max(0, model.length - 1)]

    objectName: "groupButton"
    implicitHeight: label.y + label.height
    spacing: 20 * Style.scaleFactor
    focusPolicy: Qt.NoFocus

    Item {
        id: area

        anchors.horizontalCenter: parent.horizontalCenter
        width: root.targetWidth
        height: root.targetHeight

        Base.WaveButton {
            property color fill: root.isActive ? Style.lumet.modifierButtonActive
                               : Style.lumet.modifierButton.a > 0 ? Style.lumet.modifierButton : "#50000000"

            anchors.fill: parent
            visible: root.count === 0
            radius: width / 2
            shadowEnabled: false
            palette.button: fill
            icon.source: "qrc:/basic/img/plus.svg"
            icon.width: 0.8 * root.targetWidth
            icon.height: 0.8 * root.targetHeight
            icon.color: root.isActive ? Style.lumet.modifierButtonTextActive : Style.lumet.modifierButtonText
            onClicked: root.clicked()

            Behavior on fill {
                ColorAnimation { duration: 125 }
            }
        }

        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.bottom: parent.bottom
            anchors.bottomMargin: -20 * Style.scaleFactor
            visible: root.isActive && root.count > 0
            box: Qt.size(130, 50)
            builtIn: "qrc:/lumet/icons/substrate.svg"
        }

        Repeater {
            model: root.model

            Basic.CardPicture {
                readonly property var place: root.heap.places[index] || [0, 0]
                readonly property bool standsForRest: index === 3 && root.count > 4

                x: place[0] * Style.scaleFactor
                y: place[1] * Style.scaleFactor
                width: root.heap.side * Style.scaleFactor
                height: width
                radius: width / (standsForRest ? 2 : 5)
                color: standsForRest ? "white" : "transparent"
                source: modelData && !standsForRest ? Style.mediaImage(modelData.imageId) : ""

                Caption {
                    anchors.fill: parent
                    visible: parent.standsForRest
                    text: "+%1".arg(root.count - 3)
                    color: "black"
                    size: 24
                }
            }
        }
    }

    CardLabel {
        id: label

        y: area.height + root.spacing
        height: 44 * Style.scaleFactor
        text: root.count === 1 ? root.selected[0].name : root.text
        color: Style.lumet.modifierText
        size: 18
        leading: 20
        font.weight: Font.Bold
        verticalAlignment: Text.AlignTop
    }
}
