import QtQuick 2.15

// The column of the menu's categories: 1 is the drum, 2 the list.
Item {
    id: root

    property QtObject model
    property int version: 1
    property int currentIndex: 0
    property int selectedIndex: 0
    property int preferredPathItemCount: 9
    // Kept free above and below.
    property real displayMarginBeginning: 0
    property real bottomMargin: 0

    signal categoryClicked(int index)
    signal categoryClickedByUid(string uid)

    function reset() {
        loader.item.reset()
    }

    Loader {
        id: loader
        anchors.fill: parent
        anchors.topMargin: root.displayMarginBeginning
        anchors.bottomMargin: root.bottomMargin
        sourceComponent: root.version === 1 ? drum : list
    }

    Component {
        id: drum

        CategoryViewV1 {
            originModel: root.model
            centredIndex: root.currentIndex
            selectedIndex: root.selectedIndex
            preferredPathItemCount: root.preferredPathItemCount
        }
    }

    Component {
        id: list

        CategoryViewV2 {
            originModel: root.model
            centredIndex: root.currentIndex
            selectedIndex: root.selectedIndex
        }
    }

    Connections {
        target: loader.item
        function onCategoryClicked(index) { root.categoryClicked(index) }
        function onCategoryClickedByUid(uid) { root.categoryClickedByUid(uid) }
    }
}
