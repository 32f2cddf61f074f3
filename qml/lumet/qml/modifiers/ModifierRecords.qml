import QtQuick 2.15
import QtQml.Models 2.15
import kelvane.zet 1.0

// The groups of a dish that have something to show, each with those of its options that the guest gets to see.
Instantiator {
    id: root

    // The dish is a part of a combo, which also offers hidden options.
    property bool inPackage: false
    property var all: []
    readonly property var records: all.filter(record => record.modifiers.count > 0)

    onObjectAdded: all = all.slice(0, index).concat([object], all.slice(index))
    onObjectRemoved: all = all.filter(record => record !== object)

    delegate: QtObject {
        id: record

        // The group itself
        readonly property QtObject data: model.qtObject
        readonly property string name: data ? data.name : ""
        readonly property int addingType: data ? data.addingType : AddingType.Add
        readonly property int visualType: data ? data.visualType : VisualType.Default
        readonly property bool isSufficient: !data || data.isSufficient
        readonly property bool isOrdinary: addingType !== AddingType.Remove && visualType === VisualType.Default
        readonly property ShownItemsModel modifiers: ShownItemsModel {
            source: record.data ? record.data.modifiers : null
            withHidden: root.inPackage
        }
    }
}
