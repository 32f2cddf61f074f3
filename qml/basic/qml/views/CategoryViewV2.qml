import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../delegates"

// The plain list of categories.
Item {
    id: root

    property alias originModel: categories.source
    // Both are positions in `originModel`.
    property int selectedIndex: 0
    property int centredIndex: 0

    signal categoryClicked(int index)
    signal categoryClickedByUid(string uid)

    function reset() {
        list.positionViewAtBeginning()
    }

    onCentredIndexChanged: {
        if (originModel && list.interactive)
            list.moveToIndex(Math.max(0, categories.indexOf(originModel.get(centredIndex))), ListView.Contain)
    }

    Base.ListView {
        id: list

        readonly property real fullHeight: count * (width + 52 * Style.scaleFactor + spacing) - spacing

        anchors.centerIn: parent
        width: parent.width
        height: Math.max(0, Math.min(parent.height, fullHeight))
        spacing: 20 * Style.scaleFactor
        interactive: fullHeight > root.height
        displayMarginBeginning: 80 * Style.scaleFactor
        displayMarginEnd: displayMarginBeginning

        model: OfferedModel {
            id: categories
        }

        delegate: CategoryDelegate {
            width: list.width
            scale: (active ? 1 : 0.95) * (pressed ? 0.95 : 1)
            name: qtObject ? qtObject.name : ""
            imageSource: qtObject ? Style.mediaImage(qtObject.imageId) : ""
            active: !!root.originModel && root.originModel.indexOf(qtObject) === root.selectedIndex
            onClicked: root.categoryClickedByUid(qtObject.uuid)

            PressBehavior on scale {}
        }
    }
}
