import QtQuick 2.15

// The dishes of one slot of a combo.
OfferedModel {
    property QtObject group

    function firstOffered() {
        return source.toVarArray().find(dish => dish.isEnabled)
    }

    source: group ? group.dishes : null
    // A dish may be sold in combos only.
    withHidden: true
}
