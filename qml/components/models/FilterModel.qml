import QtQml 2.15
import QtQml.Models 2.15

// Shows the items of `model` that `filterAcceptsItem` accepts. A view that filters by changing data calls update().
DelegateModel {
    property var filterAcceptsItem: item => true
    // What the filter is given of an item's roles
    property var subjectOf: roles => roles

    function update() {
        for (let row = 0; row < items.count; ++row) {
            const item = items.get(row)
            // Only what differs, so that the delegates of the others stay.
            const accepted = Boolean(filterAcceptsItem(subjectOf(item.model)))
            if (item.inVisible !== accepted)
                item.inVisible = accepted
        }
    }

    filterOnGroup: "visible"
    groups: DelegateModelGroup { name: "visible" }

    items.onChanged: update()
    onFilterAcceptsItemChanged: update()
}
