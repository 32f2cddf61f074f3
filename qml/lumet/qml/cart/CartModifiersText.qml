import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"

// What the guest has added to a dish, and beside it what is left out.
Row {
    id: root

    property QtObject dataModel
    readonly property var groups: dataModel instanceof Dish ? dataModel.groupModifiers.toVarArray() : []
    readonly property var added: dataModel instanceof Dish
        ? chosen([dataModel].concat(groups.filter(group => group.addingType !== AddingType.Remove))) : []
    readonly property var removed: chosen(groups.filter(group => group.addingType === AddingType.Remove))
    readonly property real listingWidth: added.length > 0 && removed.length > 0 ? (width - spacing) / 2 : width

    function chosen(owners) {
        return [].concat(...owners.map(owner => owner.modifiers.toVarArray())).filter(modifier => modifier.amount > 0)
    }

    component Listing: Column {
        id: listing

        property string title
        property var lines: []

        visible: lines.length > 0

        CartText {
            width: listing.width
            bottomPadding: 5 * Style.scaleFactor
            text: listing.title
            font.weight: Font.Bold
        }

        Repeater {
            model: listing.lines

            CartText {
                width: listing.width
                text: modelData
            }
        }
    }

    visible: added.length + removed.length > 0
    spacing: 10 * Style.scaleFactor

    Listing {
        width: root.listingWidth
        title: qsTr("Added:")
        lines: root.added.map(modifier => "+%1 %2".arg(modifier.amount).arg(modifier.name))
    }

    Listing {
        width: root.listingWidth
        title: qsTr("Removed:")
        lines: root.removed.map(modifier => "-1 %1".arg(modifier.name))
    }
}
