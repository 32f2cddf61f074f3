import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../delegates"
import "../views"

// Leads the guest through the groups of a combo.
TavPage {
    id: root

    property QtObject product
    property var callback: null
    // A line of the basket is being changed.
    property bool setupMode: false
    property real borderWidth: 10 * Style.tavrin.scaleFactor
    property int groupIndex: 0
    readonly property var groups: product ? product.groups.toVarArray() : []
    readonly property bool isLastGroup: groupIndex >= groups.length - 1

    signal back()
    signal next(var callback)
    signal infoClicked()
    signal productClicked(QtObject dish, var callback)
    signal quickAddClicked(QtObject dish, var callback)
    signal setupClicked(QtObject dish)

    function openPackage(product, callback) {
        root.product = product
        root.callback = callback
        groupIndex = 0
        dishes.show(groups[0] || null)
    }

    function reset() {
        callback = null
        setupMode = false
    }

    function moveToGroup(index) {
        if (index === groupIndex || index >= groups.length || !groups.slice(0, index).every(group => group.activeDish))
            return
        dishes.slideTo(groups[index], index > groupIndex)
        groupIndex = index
    }

    function takeAndMoveOn(dish) {
        dish.select()
        moveToGroup(groupIndex + 1)
    }

    function setUp(dish) {
        if (!dish.scale && !dish.hasModifiers && !isLastGroup)
            moveToGroup(groupIndex + 1)
        else
            setupClicked(dish)
    }

    function proceed() {
        if (dishes.moving)
            return
        if (!isLastGroup)
            return moveToGroup(groupIndex + 1)
        if (!groups.every(group => group.activeDish))
            return
        // The basket would refuse the combo without a word.
        const incomplete = groups.find(group => !group.isSufficient)
        if (incomplete)
            return setupClicked(incomplete.activeDish)
        next(callback)
        reset()
    }

    Item {
        anchors.fill: frame
        anchors.margins: root.borderWidth

        Item {
            id: upper
            width: parent.width
            height: parent.height / 2

            Base.RoundedRectangle {
                anchors.bottom: parent.bottom
                width: parent.width
                height: parent.height * 0.45
                color: Style.tavrin.primary
                leftTopRadius: 32 * Style.tavrin.scaleFactor
                rightTopRadius: 32 * Style.tavrin.scaleFactor
            }

            MenuPicture {
                anchors.bottom: name.top
                width: parent.width
                height: Math.min(600 * Style.tavrin.scaleFactor, name.y - 100 * Style.tavrin.scaleFactor)
                imageId: root.product ? root.product.imageId : ""
            }

            Title {
                id: name
                anchors.bottom: parent.bottom
                anchors.bottomMargin: 24 * Style.tavrin.scaleFactor
                x: 32 * Style.tavrin.scaleFactor
                width: parent.width - 2 * x
                height: 116 * Style.tavrin.scaleFactor
                text: root.product ? root.product.name : ""
                size: 48
                wrapMode: Text.WordWrap
                fontSizeMode: Text.Fit
                elide: Text.ElideRight
            }
        }

        MultiSwitcher {
            id: switcher
            objectName: "groupSwitcher"
            anchors.horizontalCenter: parent.horizontalCenter
            y: upper.height + 48 * Style.tavrin.scaleFactor
            model: root.groups.length
            currentIndex: root.groupIndex

            delegateContent: Segment {
                width: switcher.segmentWidth
                text: root.groups[index] && root.groups[index].name || ""
                weight: Font.DemiBold
                onClicked: root.moveToGroup(index)
            }
        }

        ProductSwipeView {
            id: dishes
            anchors.top: switcher.bottom
            anchors.bottom: parent.bottom
            anchors.bottomMargin: 10 * Style.tavrin.scaleFactor
            width: parent.width

            component_1: PackageGroupView {
                onProductClicked: root.productClicked(dish, () => root.takeAndMoveOn(dish))
                onQuickAddClicked: root.quickAddClicked(dish, () => dish.select())
                onSetupClicked: root.setUp(dish)
            }
        }
    }

    ProductFrame {
        id: frame
        anchors.fill: parent
        anchors.margins: 20 * Style.tavrin.scaleFactor
        anchors.bottomMargin: footer.height + 30 * Style.tavrin.scaleFactor
        border.width: root.borderWidth
        tab.width: 250 * Style.tavrin.scaleFactor
        tab.size: 25
        tab.signSize: 32 * Style.tavrin.scaleFactor
        onCancelClicked: root.back()
        onInfoClicked: root.infoClicked()
    }

    TotalFooter {
        id: footer
        total: root.product ? root.product.sum : 0

        Pill {
            objectName: "backButton"
            width: 274 * Style.tavrin.scaleFactor
            visible: root.groupIndex > 0
            secondary: true
            size: 32
            text: qsTr("Back")
            onClicked: root.moveToGroup(root.groupIndex - 1)
        }

        Pill {
            objectName: "nextButton"
            width: 274 * Style.tavrin.scaleFactor
            enabled: root.product !== null
            secondary: !(root.isLastGroup && root.product && root.product.isSufficient)
            text: !root.isLastGroup ? qsTr("Select") : root.setupMode ? qsTr("Save") : qsTr("Add")
            onClicked: root.proceed()
        }
    }
}
