import QtQuick 2.15
import QtQuick.Layouts 1.15
import kelvane.zet 1.0
import "qrc:/components"
import ".."
import "../blocks"
import "../buttons"

CardGround {
    id: root

    // Null as soon as the line has left the basket
    property QtObject dish

    readonly property bool isDish: dish instanceof Dish
    readonly property bool isAvailable: !dish || dish.isEnabled
    // A second piece of a marked good has a code of its own, and comes by a scan.
    readonly property bool canIncrease: !isDish || !(dish.behaviorFlags & BehaviorFlags.NoEditAmount)
                                                   && dish.marked !== MarkingType.Permissive
    // One line with markup for the dish's own options, and one for each group
    readonly property var optionLines: {
        if (!(dish instanceof Dish))
            return []
        const groups = dish.groupModifiers.toVarArray().filter(group => group.currentAmount > 0)
        const lines = groups.map(group => "<font color='#999999'>" + Rules.escaped(group.name) + ":</font> " + chosenOf(group))
        return [chosenOf(dish)].concat(lines).filter(line => line !== "")
    }

    signal increaseClicked()
    signal decreaseClicked()

    function chosenOf(owner) {
        const chosen = owner.modifiers.toVarArray().filter(modifier => modifier.amount > 0)
        return Rules.escaped(chosen.map(modifier => modifier.name).join(", "))
    }

    component StepButton: IconButton {
        implicitWidth: 70 * Style.scaleFactor
        implicitHeight: 67.5 * Style.scaleFactor
        radius: 15 * Style.scaleFactor
    }

    objectName: "good"
    implicitHeight: Math.max(picture.height, details.height)

    DishPicture {
        id: picture
        width: 180 * Style.scaleFactor
        height: width
        radius: 22 * Style.scaleFactor
        good: root.dish
        opacity: details.opacity
    }

    Column {
        id: details

        x: picture.width + 20 * Style.scaleFactor
        width: root.width - x - 20 * Style.scaleFactor
        topPadding: 24 * Style.scaleFactor
        bottomPadding: 20 * Style.scaleFactor
        // Not the whole card: its shadow would show through the ground.
        opacity: root.isAvailable ? 1 : 0.5

        BodyText {
            width: parent.width
            bottomPadding: root.optionLines.length > 0 ? 5 * Style.scaleFactor : 0
            text: root.dish ? root.dish.name : ""
            elide: Text.ElideRight
        }

        Repeater {
            model: root.optionLines

            BodyText {
                width: details.width
                text: modelData
                textFormat: Text.StyledText
                size: 22.5
                wrapMode: Text.Wrap
            }
        }

        Gap { size: 34 }

        RowLayout {
            width: parent.width
            spacing: 0

            BodyText {
                Layout.fillWidth: true
                text: root.isAvailable ? Look.price(root.dish ? root.dish.sum : 0) : qsTr("Закончилось")
                font.pixelSize: 28 * Style.scaleFactor
                font.weight: Font.DemiBold
            }

            StepButton {
                objectName: "minusButton"
                icon.source: "qrc:/quelm/img/minus.svg"
                onClicked: root.decreaseClicked()
            }

            BodyText {
                Layout.preferredWidth: 71 * Style.scaleFactor
                // Without it, minus would stand almost where the other lines have their plus.
                Layout.rightMargin: root.canIncrease ? 0 : plusButton.implicitWidth
                text: root.dish ? root.dish.amount : ""
                size: 23
                horizontalAlignment: Text.AlignHCenter
            }

            StepButton {
                id: plusButton
                objectName: "plusButton"
                visible: root.canIncrease
                enabled: root.isAvailable
                icon.source: "qrc:/quelm/img/plus.svg"
                onClicked: root.increaseClicked()
            }
        }
    }
}
