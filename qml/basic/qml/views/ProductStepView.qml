import QtQuick 2.15
import kelvane.zet 1.0
import "../delegates"

// The steps in which a dish is configured, each with what the guest has chosen in it.
StepBar {
    id: root

    property QtObject product
    property bool withSizes: true
    // Records of "type", "name", "modifiers" (a list model) and, for a group, "data" and the function "isSufficient".
    property var steps: []

    function offered(list) {
        return list.toVarArray().filter(item => item.isEnabled && !item.hidden)
    }

    function stepsOfDish(dish) {
        const steps = []
        const sizes = withSizes && dish.hasSizes ? dish.scale.productSizes.toVarArray() : []
        if (sizes.filter(size => size.isOffered()).length > 1)
            steps.push({ type: "sizes", name: dish.scale.name, modifiers: dish.scale.productSizes })
        if (offered(dish.modifiers).length > 0)
            steps.push({ type: "simpleModifiers", name: qsTr("Modifiers"), modifiers: dish.modifiers })
        return steps.concat(groupStepsOf(dish))
    }

    function groupStepsOf(dish) {
        return dish.groupModifiers.toVarArray().filter(group => offered(group.modifiers).length > 0).map(group => ({
            type: "groupOfModifiers", name: group.name, modifiers: group.modifiers, data: group,
            isSufficient: () => group.isSufficient
        }))
    }

    // A slot's dish has no card of its own here, so the choices that it cannot do without follow the slot as steps.
    function stepsOfPackage(combo) {
        const steps = []
        for (const slot of combo.groups.toVarArray()) {
            steps.push({
                type: "packageGroup", name: slot.name, modifiers: slot.dishes, data: slot,
                isSufficient: () => !!slot.activeDish
            })
            if (slot.activeDish)
                steps.push(...groupStepsOf(slot.activeDish).filter(step => step.data.minimumAmount > 0))
        }
        return steps
    }

    function followSlots() {
        if (product instanceof CppPackage)
            steps = stepsOfPackage(product)
    }

    function setup() {
        steps = !product ? [] : product instanceof CppPackage ? stepsOfPackage(product) : stepsOfDish(product)
        currentIndex = steps.length > 0 ? 0 : -1
    }

    function update(index) {
        reveal(index)
        // Later, because the card that was tapped may not outlive it.
        if (steps[index].type === "packageGroup")
            Qt.callLater(followSlots)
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
        const lacking = steps.slice(0, isPlaceholder ? index : index + 1).findIndex(step => step.data && !step.isSufficient())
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
