import QtQuick 2.15
import kelvane.zet 1.0

// The combos on sale that are proposed with a dish.
QtObject {
    property QtObject dish
    // The dish is in the basket, and can only go on into a combo's first group.
    property bool isUpgrade: false

    readonly property var list: !(dish instanceof Dish) ? [] : dish.relatedPackages.toVarArray().filter(
        combo => combo.isEnabled && (!isUpgrade || combo.firstChoice(dish.sourceUuid)))
}
