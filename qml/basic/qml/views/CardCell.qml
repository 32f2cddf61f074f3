import QtQuick 2.15

// A cell of a `CardGrid` or a `CardShelf`; its card fills `place`.
Item {
    readonly property Item view: GridView.view
    default property alias content: place.data

    width: view.cellWidth
    height: view.cellHeight

    Item {
        id: place
        x: parent.view.horizontalSpacing / 2
        width: parent.view.cardWidth
        height: parent.view.cardHeight
    }
}
