import QtQuick 2.15
import kelvane.zet 1.0

// What the cards need to know of a dish, combo, option, size or category, or of none.
QtObject {
    property QtObject good

    readonly property bool isDish: good instanceof Dish
    readonly property bool isPackage: good instanceof CppPackage
    readonly property bool isAward: !!good && good.addedRemotely === true
    // The back office also adds lines that cost something.
    readonly property bool isFreeAward: isAward && good.sum === 0
    readonly property bool isOffered: !good || good.isEnabled !== false
    readonly property real amount: good && good.amount || 0

    // Such a piece comes and goes only with its own marking code.
    readonly property bool needsScan: isDish && good.marked === MarkingType.Permissive
    // One more is a line of its own.
    readonly property bool clonesWhenAdded: isDish && settings.forceCloneProductWhenMarked
                                            && good.marked !== MarkingType.None
    readonly property bool hasCounter: !!good && !needsScan
                                       && (isDish && !good.hasModifiers || settings.showCounterForDishWithModifiers)
    readonly property bool showPricePrefix: isDish && settings.showPricePrefix && good.priceChangable

    // A combo that is priced by its dishes has no price of its own, and is not free for that.
    readonly property real plainPrice: !good ? 0 : isPackage && good.price === 0 ? good.minPrice : good.price || 0
    readonly property real price: showPricePrefix ? good.minPrice : plainPrice

    function hasFlag(flags) {
        return !!good && (good.behaviorFlags & flags) !== 0
    }

    function nameWithSize() {
        const size = isDish && good.hasSizes && good.scale.activeSize
        return !good ? "" : size ? good.name + " (" + size.name + ")" : good.name
    }

    // In words: the dish's own options first, then those of its groups.
    function chosenOptions() {
        const added = option => `${option.name} x ${option.amount}`
        const removed = option => qsTr("Removed: %1").arg(option.name)
        const chosen = (options, wording) => options.toVarArray().filter(option => option.amount > 0).map(wording)
        return !isDish ? [] : chosen(good.modifiers, added).concat(...good.groupModifiers.toVarArray().map(
            group => chosen(group.modifiers, group.addingType === AddingType.Remove ? removed : added)))
    }
}
