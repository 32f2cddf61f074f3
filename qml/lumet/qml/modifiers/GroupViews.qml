import QtQuick 2.15

// A view for each record.
Repeater {
    id: root

    // Returns the view of that group, or null if it has none here.
    function advise(group) {
        for (let i = 0; i < count; ++i) {
            if (itemAt(i).record.data === group) {
                itemAt(i).advise()
                return itemAt(i)
            }
        }
        return null
    }

    ModifierGroupLoader {
        required property var model

        width: root.width
        record: model.modelData
    }
}
