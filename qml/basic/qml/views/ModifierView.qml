import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "../blocks"
import "../delegates"

// The page of one step: what the guest may choose, and how much of it.
Item {
    id: root

    // A record of `ProductStepView`.
    property var step
    property bool inPackage: false
    // For sizes that have no picture of their own.
    property url sizesImageSource
    property bool isError: false

    readonly property string type: step ? step.type : ""
    readonly property QtObject group: step && step.data || null
    readonly property bool isSufficient: !step || !step.data || step.isSufficient()
    readonly property int currentAmount: group && group.currentAmount || 0
    readonly property int minimumAmount: type === "packageGroup" ? 1 : group && group.minimumAmount || 0
    readonly property int maximumAmount: group && group.maximumAmount || 0

    signal modifierUpdated()

    function errorSignalize() {
        isError = true
        pulse.restart()
    }

    onIsSufficientChanged: isError = false
    onIsErrorChanged: if (!isError) pulse.complete()

    Rectangle {
        id: header
        x: 16 * Style.scaleFactor
        y: x
        z: 1
        width: parent.width - 2 * x
        height: 56 * Style.scaleFactor
        radius: 20 * Style.scaleFactor
        color: Qt.rgba(Style.surface.r, Style.surface.g, Style.surface.b, 0.9)

        RowLayout {
            anchors.fill: parent
            anchors.leftMargin: 20 * Style.scaleFactor
            anchors.rightMargin: 20 * Style.scaleFactor
            spacing: 0

            CardText {
                Layout.fillWidth: true
                Layout.maximumWidth: implicitWidth + 1
                text: root.step ? root.step.name : ""
                size: 24
                font.weight: Font.Medium
                wrapMode: Text.NoWrap
            }

            CardText {
                id: minimum
                objectName: "minimumText"
                visible: root.minimumAmount > 0
                text: " (%1: %2)".arg(qsTr("Minimum")).arg(root.minimumAmount)
                size: 24
                color: root.isError ? "red" : Style.surfaceOn
                transformOrigin: Item.Left

                SequentialAnimation on scale {
                    id: pulse
                    running: false

                    NumberAnimation { to: 1.2; duration: 500 }
                    NumberAnimation { to: 1; duration: 500 }
                }
            }

            Item {
                Layout.fillWidth: true
                Layout.minimumWidth: 48 * Style.scaleFactor
            }

            CardText {
                visible: root.type === "groupOfModifiers"
                text: "%1 %2 %3".arg(root.currentAmount).arg(qsTr("of")).arg(root.maximumAmount)
                size: 24
            }
        }
    }

    CardGrid {
        id: grid
        anchors.fill: parent
        anchors.leftMargin: 8 * Style.scaleFactor
        anchors.rightMargin: 8 * Style.scaleFactor
        topMargin: header.y + header.height + 16 * Style.scaleFactor

        model: OfferedModel {
            source: root.step && root.step.modifiers || null
            withHidden: root.type === "packageGroup"
        }

        delegate: CardCell {
            id: cell

            OptionCard {
                anchors.fill: parent
                product: qtObject
                stepType: root.type
                group: root.group
                inPackage: root.inPackage
                imageSource: !product ? "" : isSize && product.hasDefaultImage ? root.sizesImageSource
                                                                               : Style.mediaImage(product.imageId)
                onClicked: grid.reveal(cell, index)
                onUpdated: root.modifierUpdated()
            }
        }
    }
}
