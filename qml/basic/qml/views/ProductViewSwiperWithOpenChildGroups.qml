import QtQuick 2.15
import "qrc:/components"

// Pages between categories. A category with children shows the goods of them all, one child under the other.
ProductSwiper {
    id: root

    property real productNameHeight: 80 * Style.scaleFactor
    property real groupSpacing: 100 * Style.scaleFactor

    animationDuration: 300

    component_1: Item {
        id: page

        property QtObject group
        readonly property bool hasChildren: !!group && !group.childGroups.isEmpty
        readonly property bool isCurrent: root.currentItem === page

        function updateData() {
            loader.item.updateData()
        }

        function toDefaultState() {
            if (loader.item)
                loader.item.toDefaultState()
        }

        onIsCurrentChanged: if (isCurrent) toDefaultState()

        Loader {
            id: loader
            anchors.fill: parent
            sourceComponent: page.hasChildren ? sections : grid
        }

        Component {
            id: grid

            SwiperProductView {
                swiper: root
                group: page.hasChildren ? null : page.group
            }
        }

        Component {
            id: sections

            ChildGroupsView {
                swiper: root
                group: page.group
            }
        }
    }
}
