import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "../blocks"
import "../views"

// One slot of a combo: a header with what was chosen, and under it the dishes while it is expanded.
Rectangle {
    id: root

    property QtObject group
    property int number: 1
    property bool expanded: false
    property int expantionDuration: 600
    property bool animated: true

    readonly property QtObject dish: group ? group.activeDish : null
    readonly property bool initialized: dish !== null
    // Both as they are once nothing moves any more.
    readonly property real headerHeight: initialized ? Math.max(picture.height, choice.height) + 80 * Style.scaleFactor : badge.height + 40 * Style.scaleFactor
    readonly property real fullHeight: headerHeight + (expanded ? shelf.height + 20 * Style.scaleFactor : 0)

    signal productClicked(var product, rect sourceRect, rect destRect, Item item, var callback)
    signal setupClicked(var product, rect sourceRect, rect destRect, Item item, var callback)
    signal selectClicked()

    function getHeaderImageGeometry() {
        return Qt.rect(picture.x, picture.y, picture.width, picture.height)
    }

    function callBasingDish() {
        shelf.forceLayout()
        const cell = shelf.itemAtIndex(dishes.indexOf(dishes.firstOffered()))
        if (cell)
            cell.choose()
    }

    function selectBasingDish() {
        dishes.firstOffered().select()
    }

    function setupProduct() {
        const dish = root.dish
        setupClicked(dish, getHeaderImageGeometry(), getHeaderImageGeometry(), picture, saved => saved || dish.restoreState())
    }

    component HeaderButton: FooterButton {
        implicitWidth: 190 * Style.scaleFactor
        implicitHeight: 56 * Style.scaleFactor
        horizontalPadding: 12 * Style.scaleFactor
        radius: 16 * Style.scaleFactor
        fontSize: 22
        shadowEnabled: false
    }

    objectName: "comboSlot"
    height: header.height + panel.height
    color: expanded ? Style.surfaceLow15 : Style.surfaceLow

    GoodTraits {
        id: traits
        good: root.dish
    }

    ComboDishesModel {
        id: dishes
        group: root.group
    }

    Rectangle {
        x: picture.x
        width: parent.width - 2 * x
        height: Style.borderWidthValue
        color: Style.surfaceHighest
    }

    Item {
        id: header
        width: parent.width
        height: root.headerHeight
        clip: height !== root.headerHeight

        Behavior on height {
            enabled: root.animated
            NumberAnimation { duration: 250 }
        }

        MouseArea {
            anchors.fill: parent
            visible: !root.initialized
            onClicked: root.selectClicked()

            NumberBadge {
                id: badge
                x: picture.x
                y: 20 * Style.scaleFactor
                width: 60 * Style.scaleFactor
                text: root.number
                color: root.expanded ? Style.primary : Style.surfaceHighest
                textColor: root.expanded ? Style.primaryOn : Style.surfaceOn
            }

            CardText {
                anchors.fill: parent
                anchors.leftMargin: badge.x + badge.width + 24 * Style.scaleFactor
                anchors.rightMargin: badge.x
                text: root.group ? qsTr("Select %1").arg(root.group.name) : ""
                size: 25
                font.weight: Font.Medium
                color: root.expanded ? Style.primary : Style.surfaceOn
                horizontalAlignment: Text.AlignLeft
            }
        }

        Item {
            anchors.fill: parent
            visible: root.initialized

            CardPicture {
                id: picture
                x: 40 * Style.scaleFactor
                y: 40 * Style.scaleFactor
                width: 120 * Style.scaleFactor
                height: width
                radius: 16 * Style.scaleFactor
                color: Style.surfaceLowest
                source: root.dish ? Style.mediaImage(root.dish.imageId) : ""

                MouseArea {
                    anchors.fill: parent
                    onClicked: root.setupProduct()
                }
            }

            NumberBadge {
                x: picture.x - width / 3
                y: picture.y - width / 3
                width: 40 * Style.scaleFactor
                text: root.number
            }

            Item {
                id: choice
                x: picture.x + picture.width + 24 * Style.scaleFactor
                y: (root.headerHeight - height) / 2
                width: buttons.x - x - 16 * Style.scaleFactor
                height: options.y + Math.ceil(options.lines.length / 2) * options.lineHeight

                CardText {
                    id: name
                    width: parent.width
                    text: traits.nameWithSize()
                    size: 25
                    font.weight: Font.Medium
                    horizontalAlignment: Text.AlignLeft
                }

                Grid {
                    id: options

                    readonly property var lines: traits.chosenOptions()
                    readonly property real lineHeight: 26 * Style.fontScaleFactor

                    y: name.height + 4 * Style.scaleFactor
                    columns: 2

                    Repeater {
                        model: options.lines

                        CardText {
                            width: choice.width / 2
                            height: options.lineHeight
                            rightPadding: 12 * Style.scaleFactor
                            text: modelData
                            size: 18
                            color: Style.surfaceVariantOn
                            horizontalAlignment: Text.AlignLeft
                            wrapMode: Text.NoWrap
                            elide: Text.ElideMiddle
                        }
                    }
                }
            }

            Column {
                id: buttons
                x: parent.width - 190 * Style.scaleFactor - picture.x
                y: (root.headerHeight - height) / 2
                spacing: 12 * Style.scaleFactor

                HeaderButton {
                    objectName: "selectButton"
                    visible: !!root.group && root.group.dishes.count > 1
                    text: qsTr("Select")
                    onClicked: root.selectClicked()
                }

                HeaderButton {
                    objectName: "editButton"
                    visible: !!root.dish && root.dish.hasModifiers
                    text: qsTr("Configure")
                    onClicked: root.setupProduct()
                }
            }
        }
    }

    Item {
        id: panel
        y: header.height
        width: parent.width
        height: root.expanded ? shelf.height + 20 * Style.scaleFactor : 0
        visible: height > 0
        clip: true

        Behavior on height {
            enabled: root.animated
            NumberAnimation { duration: root.expantionDuration; easing.type: Easing.OutCubic }
        }

        CardShelf {
            id: shelf
            x: 30 * Style.scaleFactor
            y: 12 * Style.scaleFactor
            availableWidth: root.width - x
            displayMarginBeginning: x
            peeks: true
            spans: true
            rows: dishes.count > 4 ? 2 : 1
            model: root.expanded || panel.visible ? dishes : null

            delegate: CardCell {
                id: cell

                function choose() {
                    const dish = card.product
                    if (card.selected)
                        return root.setupProduct()
                    root.productClicked(dish, shelf.mapToItem(root, shelf.cardRect(cell)), root.getHeaderImageGeometry(),
                                        card, () => dish.select())
                }

                ComboChoiceCard {
                    id: card
                    anchors.fill: parent
                    group: root.group
                    onClicked: cell.choose()
                }
            }
        }
    }
}
