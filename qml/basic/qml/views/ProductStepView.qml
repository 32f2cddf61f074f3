import QtQuick 2.15
import kelvane.zet 1.0
import "../delegates"

// The steps in which a dish is configured, each with what the guest has chosen in it.
StepBar {
    id: root

    property QtObject product
    property bool withSizes: true
    // Records of "type", "name", "modifiers" (a list model) and, for a group, "data".
    property var steps: []

    function offered(list) {
        return list.toVarArray().filter(item => item.isEnabled && !item.hidden)
    }

    function stepsOfDish(dish) {
        const steps = []
        if (withSizes && dish.hasSizes && offered(dish.scale.productSizes).length > 1)
            steps.push({ type: "sizes", name: dish.scale.name, modifiers: dish.scale.productSizes })
        if (offered(dish.modifiers).length > 0)
            steps.push({ type: "simpleModifiers", name: qsTr("Modifiers"), modifiers: dish.modifiers })
        for (const group of dish.groupModifiers.toVarArray()) {
            if (offered(group.modifiers).length > 0)
                steps.push({ type: "groupOfModifiers", name: group.name, modifiers: group.modifiers, data: group })
        }
        return steps
    }

    function stepsOfPackage(combo) {
        return combo.groups.toVarArray().map(
            group => ({ type: "packageGroup", name: group.name, modifiers: group.dishes, data: group }))
    }

    function setup() {
        steps = !product ? [] : product instanceof CppPackage ? stepsOfPackage(product) : stepsOfDish(product)
        currentIndex = steps.length > 0 ? 0 : -1
    }

    function update(index) {
        reveal(index)
    }

    function chosenIn(step) {
        if (!step || !step.modifiers || !product)
            return []
        if (step.type === "packageGroup")
            return step.data.activeDish ? [step.data.activeDish] : []
        return step.modifiers.toVarArray().filter(item => step.type === "sizes" ? item.isSelected : item.amount > 0)
    }

    // No step can be reached past a group that still lacks something.
    function tryStep(index, isPlaceholder) {
        const lacking = steps.slice(0, isPlaceholder ? index : index + 1).findIndex(step => step.data && !step.data.isSufficient)
        if (lacking >= 0)
            stepAt(lacking).errorSignalize()
        else if (!isPlaceholder || steps[index].data)
            currentIndex = index
    }

    count: steps.length

    delegate: SelectedModifiersOfGroupDelegate {
        readonly property var step: root.steps[model.index]

        index: model.index
        name: step ? step.name : ""
        contentModel: root.chosenIn(step)
        modifierWidth: root.modifierWidth
        modifierHeight: root.modifierHeight
        horizontalSpacing: root.modifierSpacing
        maxColumns: 999
        isSelected: index === root.currentIndex
        onModifierClicked: root.tryStep(groupIndex, count === 0)
    }
}
