import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

// What was chosen for a line of the basket, in two columns of four.
Grid {
    id: root

    property QtObject line
    readonly property var entries: line instanceof Dish ? optionsOf(line)
            : line instanceof CppPackage ? dishesOf(line) : []
    readonly property var shown: entries.length <= 8 ? entries
            : entries.slice(0, 7)
                    .concat({ text: qsTr("Others: %1").arg(entries.length - 7), color: Style.tavrin.surfaceOn })

    function plain(text) {
        return { text, color: Style.tavrin.midGray }
    }

    function counted(modifier) {
        return { text: modifier.name + " +" + modifier.amount, color: Style.tavrin.midGray, endsInAmount: true }
    }

    function dishesOf(combo) {
        return combo.groups.toVarArray().filter(group => group.activeDish).map(group => plain(group.activeDish.name))
    }

    function chosenOf(list, isRemoval) {
        return list.toVarArray().filter(modifier => modifier.amount > 0).map(modifier =>
                isRemoval ? { text: modifier.name, color: "#D06060", isRemoval: true } : counted(modifier))
    }

    function optionsOf(dish) {
        const size = dish.hasSizes && dish.scale.activeSize ? [plain(dish.scale.activeSize.name)] : []
        const groups = dish.groupModifiers.toVarArray()
                .map(group => chosenOf(group.modifiers, group.addingType === AddingType.Remove))
        return size.concat(chosenOf(dish.modifiers, false), ...groups)
    }

    rows: 4
    flow: Grid.TopToBottom
    rowSpacing: 6 * Style.tavrin.scaleFactor
    columnSpacing: 40 * Style.tavrin.scaleFactor

    Repeater {
        model: root.shown

        TavText {
            width: root.shown.length > 4 ? (root.width - root.columnSpacing) / 2 : root.width
            height: 22 * Style.tavrin.scaleFactor
            text: modelData.text
            color: modelData.color
            font.strikeout: modelData.isRemoval === true
            size: 20
            horizontalAlignment: Text.AlignLeft
            wrapMode: Text.NoWrap
            elide: modelData.endsInAmount ? Text.ElideMiddle : Text.ElideRight
        }
    }
}
