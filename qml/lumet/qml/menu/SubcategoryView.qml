import QtQuick 2.15
import "qrc:/components"

// The subcategories of the current category, or that category alone.
Item {
    id: root

    property string currentCategory
    property alias currentSubcategory: switcher.currentUid
    readonly property QtObject category: storage.isMenuReady ? storage.mainMenu.get(currentCategory) : null

    signal subcategoryClicked(string uid)

    function update(currentMenuUid, categoryUid) {
        currentCategory = categoryUid
        switcher.update(currentMenuUid === categoryUid ? "" : currentMenuUid)
    }

    function reset() {
        update("", "")
    }

    MultiSwitcher {
        id: switcher

        anchors.fill: parent
        anchors.rightMargin: 20 * Style.scaleFactor
        model: !root.category ? null : root.category.childGroups.isEmpty ? [root.category]
                                                                         : root.category.childGroups.toVarArray()
        onClicked: root.subcategoryClicked(uid)
    }
}
