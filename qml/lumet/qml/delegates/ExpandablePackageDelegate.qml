import QtQuick 2.15
import "qrc:/components"
import "qrc:/basic/qml/blocks" as Basic
import "../blocks"

// One group of a combo: what is chosen in it and, while it is expanded, what there is to choose.
Rectangle {
    id: root

    required property int index
    property QtObject group
    property bool expanded: false
    property bool isAnimated: true
    property int expantionDuration: 600
    readonly property QtObject activeDish: group ? group.activeDish : null
    readonly property bool initialized: !!activeDish
    readonly property real fullHeight: header.height + strip.height

    signal productClicked(Item item, QtObject product, var callback)
    signal setupClicked(Item item, QtObject product, var callback)
    signal selectClicked(int groupIndex)

    function choose(card, dish) {
        if (dish === activeDish)
            return setupProduct(card)
        // A dish that is looked at and left must be as it was, and the last cancellation has used up its snapshot.
        dish.saveState()
        productClicked(card, dish, () => dish.select())
    }

    function setupProduct(card = header.picture) {
        const dish = activeDish
        dish.saveState()
        setupClicked(card, dish, keep => {
            if (keep === false)
                dish.restoreState()
        })
    }

    function basingDish() {
        return group.dishes.toVarArray().find(dish => dish.isEnabled)
    }

    function callBasingDish() {
        const dish = basingDish()
        if (dish)
            choose(strip.itemAtIndex(dishes.indexOf(dish)), dish)
    }

    function selectBasingDish() {
        const dish = basingDish()
        if (dish)
            dish.select()
    }

    objectName: "comboGroup"
    implicitHeight: fullHeight
    radius: Glass.radius
    color: Style.lumet.packageBackground

    PackageGroupHeader {
        id: header

        width: root.width
        number: root.index + 1
        groupName: root.group ? root.group.name : ""
        dish: root.activeDish
        expanded: root.expanded
        onClicked: root.selectClicked(root.index)
        onSetupClicked: root.setupProduct()

        Behavior on implicitHeight {
            enabled: root.isAnimated
            NumberAnimation { duration: 250 }
        }
    }

    ListView {
        id: strip

        y: header.height
        width: root.width
        height: root.expanded ? Style.lumet.productCardHeight + 20 * Style.scaleFactor : 0
        visible: height > 0
        enabled: root.expanded
        clip: true
        orientation: ListView.Horizontal
        spacing: 20 * Style.scaleFactor
        header: Item { width: strip.spacing }
        footer: Item { width: strip.spacing }
        interactive: contentWidth > width
        currentIndex: -1

        // A combo may offer what the menu hides.
        model: Basic.OfferedModel {
            id: dishes

            source: root.group && strip.visible ? root.group.dishes : null
            withHidden: true
        }

        delegate: GoodCard {
            id: card

            required property var model

            good: model.qtObject
            imageSource: traits.pictureOfSize()
            price: good && good.localSum > 0 ? "+" + Style.price(good.localSum) : ""
            pressDuration: 150
            onClicked: root.choose(card, good)
        }

        Behavior on height {
            enabled: root.isAnimated
            NumberAnimation { duration: root.expantionDuration; easing.type: Easing.OutCubic }
        }
    }
}
