import QtQuick 2.15
import "qrc:/components"

// All groups, one below the other.
Column {
    id: root

    property alias modifierGroupsModel: groups.model
    property alias inPackage: groups.inPackage

    function warnGroup(row, group, scroll) {
        const view = views.advise(group)
        if (view)
            scroll(view)
    }

    spacing: 20 * Style.scaleFactor

    ModifierRecords { id: groups }

    GroupViews {
        id: views

        width: root.width
        model: groups.records
    }
}
