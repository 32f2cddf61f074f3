import QtQuick 2.15

// Where pages wait while they are not in the stack. They keep the window's size here, so that showing one does not
// lay it out again, and a page is `visible` exactly while the guest can see it.
Item {
    id: root

    anchors.fill: parent
    visible: false

    Component.onCompleted: {
        for (const page of Array.from(children)) {
            page.width = Qt.binding(() => root.width)
            page.height = Qt.binding(() => root.height)
        }
    }
}
