import QtQuick 2.15

// One item of a step, within the limits of its own and of its group. The catalogue decides about each change.
ProductCardWithCounter {
    id: root

    // As in the records of `ProductStepView`.
    property string stepType
    property QtObject group
    property bool inPackage: false

    readonly property bool isSize: stepType === "sizes"
    readonly property bool isModifier: !!product && (stepType === "simpleModifiers" || isGrouped)
    readonly property bool isGrouped: stepType === "groupOfModifiers" && !!group

    signal updated()

    // Once the free units are used up the next one costs, unless there can be no next one.
    function staysFree(used, free) {
        return used === free ? used === group.maximumAmount : used < free
    }

    function choose() {
        if (!isModifier) {
            if (!selected)
                product.select()
        } else if (isOneAmountMode && selected) {
            product.decreaseAmount()
        } else if (!isOneAmountMode && amount > product.minimumAmount && !counterShown) {
            select()
        } else {
            product.increaseAmount()
        }
        updated()
    }

    selected: isModifier ? amount > 0 : !!product && (isSize ? !!product.isSelected : !!group && group.activeDish === product)
    isAmountInfoVisible: isModifier && selected
    isOneAmountMode: !isModifier || product.maximumAmount === 1 || isGrouped && group.maximumAmount === 1
    isFree: isModifier && (!isGrouped ? amount < product.freeOfChargeAmount
                                      : staysFree(group.currentAmount, group.freeOfChargeAmount)
                                        && staysFree(amount, product.freeOfChargeAmount))
    // A combo's dish costs its surcharge, not what it starts from in the menu.
    showPricePrefix: false
    pricePlusFlag: (!isSize || inPackage) && !isFree
    minusEnabled: isModifier && amount > product.minimumAmount
    plusEnabled: isModifier && amount < product.maximumAmount && (!isGrouped || group.currentAmount < group.maximumAmount)
    onClicked: choose()

    onMinusClicked: {
        product.decreaseAmount()
        updated()
    }

    onPlusClicked: {
        product.increaseAmount()
        updated()
    }
}
