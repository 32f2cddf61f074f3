import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components"
import "../blocks"

// The children of a category, each with its name and its goods, under a switcher that leads to them.
Item {
    id: root

    property Item swiper
    property QtObject group

    signal updating()

    function updateData() {
        updating()
    }

    function show(index) {
        list.currentIndex = index
        if (list.currentItem)
            list.currentItem.toDefaultState()
    }

    function toDefaultState() {
        show(childGroups.count > 0 ? 0 : -1)
        list.positionViewAtBeginning()
    }

    OfferedModel {
        id: childGroups
        source: root.group ? root.group.childGroups : null
    }

    MultiSwitcher {
        id: switcher

        readonly property real cellWidth: (root.width - 2 * x) / (childGroups.count > 4 ? 4.5 : 4)

        x: root.swiper.horizontalSpacing / 2
        width: Math.min(root.width - 2 * x, childGroups.count * cellWidth)
        height: 80 * Style.scaleFactor
        model: childGroups
        currentIndex: list.currentIndex
        multiView.interactive: childGroups.count > 4

        multiView.delegate: AbstractButton {
            id: cell
            objectName: "childCategory"
            width: switcher.cellWidth
            height: switcher.height
            horizontalPadding: 12 * Style.scaleFactor
            onClicked: root.show(index)

            contentItem: CardText {
                text: qtObject ? qtObject.name : ""
                size: 22
                color: index === switcher.currentIndex ? Style.primaryOn : Style.surfaceOn

                Behavior on color {
                    ColorAnimation { duration: 200 }
                }
            }
        }
    }

    ListView {
        id: list
        anchors.fill: parent
        anchors.topMargin: switcher.height + 8 * Style.scaleFactor
        clip: true
        model: childGroups
        spacing: root.swiper.groupSpacing
        highlightRangeMode: ListView.StrictlyEnforceRange
        preferredHighlightBegin: 0
        preferredHighlightEnd: 0.1 * height
        highlightMoveDuration: 1000
        flickDeceleration: 20000
        cacheBuffer: 0

        delegate: SwiperProductView {
            id: section

            required property int index
            readonly property real fullHeight: Math.ceil(count / columns) * cellHeight + swiper.productNameHeight

            width: list.width
            height: index === childGroups.count - 1 ? list.height : Math.min(list.height, fullHeight)
            swiper: root.swiper
            group: childGroups.get(index)
            clip: true
            displayMarginBeginning: 0
            interactive: ListView.isCurrentItem && fullHeight + bottomMargin > list.height
            // At its ends the drag goes to the list.
            boundsBehavior: Flickable.StopAtBounds

            header: CardText {
                width: section.width
                height: root.swiper.productNameHeight
                leftPadding: section.horizontalSpacing / 2
                text: section.group ? section.group.name : ""
                size: 32
                font.weight: Font.Medium
                color: Style.backgroundOn
                horizontalAlignment: Text.AlignLeft
                maximumLineCount: 1
            }

            Connections {
                target: root
                function onUpdating() { section.updateData() }
            }
        }
    }
}
