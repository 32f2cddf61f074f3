import QtQuick 2.15
import "qrc:/components"

// A button for each group, and above them the cards of the one that is open.
Column {
    id: root

    // An array of records
    property var model: []
    // The record, and not its place: another size of the dish may bring other groups.
    property QtObject openGroup: null
    // Lags behind while the cards fold away.
    property QtObject currentModifiersGroup: null
    readonly property int currentIndex: model.indexOf(currentModifiersGroup)
    readonly property bool autoSelectNextGroupAllowed: {
        const group = currentIndex >= 0 ? currentModifiersGroup.data : null
        return !!group && settings.autoselectNextModGroup && currentIndex < model.length - 1
            && group.minimumAmount === 1 && group.maximumAmount === 1 && group.currentAmount === 0
    }
    property real unfolded: selector.realCurrentIndex >= 0 ? 1 : 0

    function show(index) {
        openGroup = model[index] || null
        if (openGroup)
            currentModifiersGroup = openGroup
    }

    function advise(index) {
        show(index)
        Qt.callLater(grid.advise)
    }

    spacing: 40 * Style.scaleFactor
    onUnfoldedChanged: if (unfolded === 0 && !openGroup) currentModifiersGroup = null

    Behavior on unfolded {
        NumberAnimation { duration: 250; easing.type: Easing.OutQuad }
    }

    ModifiersGroupView {
        id: grid

        width: root.width
        height: implicitHeight * root.unfolded
        visible: root.unfolded > 0
        opacity: root.unfolded
        model: root.currentIndex >= 0 ? root.currentModifiersGroup.modifiers : null
        autoselectNextGroupEnabled: root.autoSelectNextGroupAllowed
        onSelectNextGroup: root.show(root.currentIndex + 1)
    }

    ModifierGroupSelector {
        id: selector

        width: root.width
        model: root.model
        realCurrentIndex: root.model.indexOf(root.openGroup)
        onGroupClicked: root.show(index === realCurrentIndex ? -1 : index)
    }
}
