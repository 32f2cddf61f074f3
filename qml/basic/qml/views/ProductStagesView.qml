import QtQuick 2.15
import "../delegates"

// The slots of a combo, each with the dish that was chosen for it.
StepBar {
    id: root

    // The combo's list of groups.
    property QtObject groups

    function update(index) {
        reveal(index)
    }

    function getStageImageGeometry(index) {
        const stage = stepAt(index)
        return stage.mapToItem(root, stage.getImageGeometry())
    }

    function tryStage(index) {
        const empty = groups.toVarArray().slice(0, index).findIndex(group => !group.activeDish)
        if (empty >= 0)
            stepAt(empty).errorSignalize()
        else
            currentIndex = index
    }

    count: groups ? groups.count : 0

    delegate: SelectedModifiersOfGroupDelegate {
        readonly property QtObject group: root.groups ? root.groups.get(model.index) : null

        index: model.index
        name: group ? group.name : ""
        contentModel: group && group.activeDish ? [group.activeDish] : []
        modifierWidth: root.modifierWidth
        modifierHeight: root.modifierHeight
        horizontalSpacing: root.modifierSpacing
        isSelected: index === root.currentIndex
        onModifierClicked: root.tryStage(groupIndex)
    }
}
