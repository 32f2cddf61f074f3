import QtQuick 2.15

// The categories of the menu. The wheel is made anew for each menu, and so begins at its first category.
Loader {
    id: root

    property QtObject model
    property int preferredPathItemCount: 9

    signal categoryClickedByUid(string uid)

    function positionViewAtIndex(index) {
        if (item)
            item.positionViewAtIndex(index, PathView.Center)
    }

    function categoryUidLogic(uid) {
        if (item)
            item.categoryUidLogic(uid)
    }

    function getCurrentUid() {
        return item ? item.getCurrentUid() : ""
    }

    active: storage.isMenuReady

    sourceComponent: CategoryViewV1 {
        menu: root.model
        preferredPathItemCount: root.preferredPathItemCount
        onCategoryClickedByUid: root.categoryClickedByUid(uid)
    }
}
