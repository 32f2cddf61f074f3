import QtQuick 2.15
import "qrc:/components"

// The ordinary groups in one row, of which one at a time unfolds, and the others below it.
Column {
    id: root

    property alias modifierGroupsModel: groups.model
    property alias inPackage: groups.inPackage

    function warnGroup(row, group) {
        const index = rowView.model.findIndex(record => record.data === group)
        if (index >= 0)
            rowView.advise(index)
        else
            views.advise(group)
    }

    spacing: 20 * Style.scaleFactor

    ModifierRecords { id: groups }

    ModifiersRowView {
        id: rowView

        width: root.width
        topPadding: 20 * Style.scaleFactor
        bottomPadding: 40 * Style.scaleFactor
        visible: model.length > 0
        model: groups.records.filter(record => record.isOrdinary)
    }

    GroupViews {
        id: views

        width: root.width
        model: groups.records.filter(record => !record.isOrdinary)
    }
}
