import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../buttons"
import "../delegates"

T.Page {
    id: root

    // The group that the guest has tapped, and the one that is shown: the first, while that one is not on offer.
    property QtObject tappedGroup
    property QtObject selectedGroup
    property int menuRevision: 0

    signal dishSelected(var dish)
    signal searchClicked()
    signal back()
    signal next()

    function reset() {
        select(null)
        categories.positionViewAtBeginning()
        grid.positionViewAtBeginning()
    }

    function select(group) {
        tappedGroup = group
        selectedGroup = groups.indexOf(group) >= 0 ? group : groups.get(0)
    }

    // The theme has one level of groups, so a group also shows the goods of those below it.
    function offeredWithin(group) {
        const below = group.childGroups.toVarArray().map(offeredWithin)
        return Array.from(new Set(group.goods.toVarArray().filter(good => ownGoods.shows(good)).concat(...below)))
    }

    function countMenuChange() {
        ++menuRevision
    }

    onSelectedGroupChanged: Qt.callLater(grid.positionViewAtBeginning)

    background: Rectangle { color: "white" }

    header: Item {
        height: 180 * Style.scaleFactor

        Row {
            anchors.verticalCenter: parent.verticalCenter
            x: 80 * Style.scaleFactor
            spacing: 150 * Style.scaleFactor

            Logo {
                anchors.verticalCenter: parent.verticalCenter
                width: 260 * Style.scaleFactor
                height: 80 * Style.scaleFactor
            }

            Base.RoundedImage {
                width: 512 * Style.scaleFactor
                height: 100 * Style.scaleFactor
                radius: 20 * Style.scaleFactor
                fillMode: Image.PreserveAspectFit
                source: Style.themeImage("headerBanner.png")
            }
        }
    }

    footer: LowControlBlock {
        visible: storage.basket.count > 0

        CancelButton {
            width: 335.6 * Style.fontScaleFactor
            height: parent.height
            radius: height / 2
            text: qsTr("Назад")
            onClicked: root.back()
        }

        PaymentButton {
            objectName: "nextButton"
            width: 564 * Style.fontScaleFactor
            height: parent.height
            radius: height / 2
            sum: storage.basket.sum
            amount: storage.basket.count
            onClicked: root.next()
        }
    }

    ShownItemsModel {
        id: groups
        source: storage.mainMenu
        withOpenCombos: false
        onModelReset: root.select(root.tappedGroup)
        onRowsInserted: root.select(root.tappedGroup)
        onRowsRemoved: root.select(root.tappedGroup)
    }

    ShownItemsModel {
        id: ownGoods
        source: root.selectedGroup ? root.selectedGroup.goods : null
        // The theme cannot ask for their dishes.
        withOpenCombos: false
    }

    // The goods of the groups below the selected one come and go with the stop list, too.
    Connections {
        target: storage.mainMenu
        function onDataChanged() { Qt.callLater(root.countMenuChange) }
    }

    Rectangle {
        id: leftPane

        width: 360 * Style.scaleFactor
        height: parent.height
        color: "#FBFBFB"
        clip: true

        ListView {
            id: categories

            anchors.fill: parent
            anchors.leftMargin: 80 * Style.scaleFactor
            anchors.rightMargin: 30 * Style.scaleFactor
            topMargin: 22 * Style.scaleFactor
            // The last entry can be scrolled clear of the search button.
            bottomMargin: 186 * Style.scaleFactor
            model: groups

            delegate: CategoryDelegate {
                width: categories.width
                model: qtObject
                selected: !!model && model === root.selectedGroup
                onClicked: root.select(model)
            }
        }

        SearchButton {
            x: 80 * Style.scaleFactor
            y: parent.height - height - 80 * Style.scaleFactor
            onClicked: root.searchClicked()
        }
    }

    Rectangle {
        anchors.fill: parent
        anchors.leftMargin: leftPane.width
        color: "#FDFDFD"

        BodyText {
            id: title
            x: 40 * Style.scaleFactor
            y: 56 * Style.scaleFactor
            width: parent.width - 2 * x
            text: root.selectedGroup ? root.selectedGroup.name : ""
            size: 52
            font.weight: Font.ExtraBold
            elide: Text.ElideRight
        }

        // Larger than the grid, so that the cards' shadows are not cut.
        Item {
            anchors.fill: parent
            anchors.leftMargin: title.x - grid.anchors.leftMargin
            anchors.topMargin: title.y + title.height + 40 * Style.scaleFactor - grid.anchors.topMargin
            clip: true

            GridView {
                id: grid

                anchors.fill: parent
                anchors.leftMargin: 16 * Style.scaleFactor
                anchors.topMargin: 16 * Style.scaleFactor
                cellWidth: 320 * Style.scaleFactor
                cellHeight: 500 * Style.scaleFactor
                model: root.selectedGroup && !root.selectedGroup.childGroups.isEmpty
                       ? (root.menuRevision, root.offeredWithin(root.selectedGroup)) : ownGoods

                delegate: OfferedDish {
                    model: modelData
                    onSelected: root.dishSelected(dish)
                }
            }
        }
    }
}
