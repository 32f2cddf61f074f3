import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../delegates"

// The page on which a combo is put together, group after group.
FlyingView {
    id: root

    // The combo is to take the place of a dish of the basket, which stands in its first group.
    property bool isBasketUpgrade: false
    // Left for whoever listens to closeStarted() to run
    property var closeStartedHandler: null

    readonly property url productImage: product ? Style.mediaImage(product.defaultImageId) : ""
    readonly property string name: product ? product.name : ""
    readonly property real price: product ? product.price : 0
    readonly property bool isSufficient: !!product && product.isSufficient
    readonly property QtObject firstGroup: product ? product.groups.getFirst() : null
    // A first group that leaves no choice, and is yet to be filled
    readonly property QtObject basingDish: {
        const dishes = firstGroup && !firstGroup.activeDish ? firstGroup.dishes.toVarArray().filter(dish => dish.isEnabled) : []
        return dishes.length === 1 ? dishes[0] : null
    }
    property int currentGroup: 0

    signal baseOpened()
    signal next()
    // The callback of the first takes the dish; that of the second is told whether to keep the changes.
    signal productClicked(Item item, QtObject product, var callback)
    signal setupClicked(Item item, QtObject product, var callback)

    function open(item, product, image = null, openedFromCart = false) {
        root.openedFromCart = openedFromCart
        currentGroup = isBasketUpgrade && product.groups.count > 1 && product.groups.getFirst().isSufficient ? 1 : 0
        fly(item, product, image)
        list.contentY = 0
    }

    function callBasingDish() {
        if (rows.count > 0)
            rows.itemAt(0).callBasingDish()
    }

    function selectBasingDish() {
        if (rows.count === 0)
            return
        rows.itemAt(0).selectBasingDish()
        currentGroup = 1
    }

    // The answer comes when the dish's own page has closed, and the combo may be gone by then.
    function movingOn(index, callback) {
        const combo = product
        return answer => {
            if (product !== combo)
                return
            currentGroup = index + 1
            callback(answer)
        }
    }

    pictureSource: productImage
    pictureFillMode: Image.PreserveAspectFit
    animationDestImageRect: Qt.rect((width - 550 * Style.scaleFactor) / 2, 40 * Style.scaleFactor, 550 * Style.scaleFactor, 550 * Style.scaleFactor)
    onOpened: if (currentGroup === 0 && !openedFromCart) baseOpened()
    onClosed: isBasketUpgrade = false
    onCurrentGroupChanged: if (isOpen) list.showCurrentGroup()

    backdrop: Rectangle {
        anchors.fill: parent
        color: Style.lumet.packageViewBackground

        Rectangle {
            anchors.fill: parent
            gradient: Gradient {
                GradientStop { position: 0; color: "#01141414" }
                GradientStop { position: 0.16; color: "#0f141414" }
                GradientStop { position: 0.61; color: "#40141414" }
            }
        }
    }

    PageBackButton {
        palette.button: "#9C9C9C"
        onClicked: root.closeWith(FlyingView.Cancellation)
    }

    CardLabel {
        id: title

        x: 20 * Style.scaleFactor
        y: 610 * Style.scaleFactor
        width: root.width - 2 * x
        height: 144 * Style.scaleFactor
        text: root.name
        // White cannot be read on a light page.
        color: Style.lumet.packageViewBackground.hslLightness > 0.7 ? "#4E4E4E" : "white"
        size: 60
        leading: 70
        font.weight: Font.Bold
    }

    Flickable {
        id: list

        // Where the row will stand once those before it have folded, and no further than the end will then be.
        function showCurrentGroup() {
            const pitch = 120 * Style.scaleFactor + column.spacing
            const end = rows.count * pitch + (root.currentGroup < rows.count ? 370 * Style.scaleFactor : 0) - height
            scroll.to = Math.max(0, Math.min(root.currentGroup * pitch, end))
            scroll.restart()
        }

        anchors.top: title.bottom
        anchors.bottom: addButton.top
        anchors.topMargin: 20 * Style.scaleFactor
        anchors.bottomMargin: 10 * Style.scaleFactor
        x: title.x
        width: title.width
        contentHeight: column.height
        interactive: contentHeight > height
        clip: true
        layer.enabled: interactive
        // Only towards an edge beyond which there is more
        layer.effect: EdgeFade {
            fadeAbove: Math.max(0.001, Math.min(0.05, list.contentY / list.height))
            fadeBelow: Math.max(0.001, Math.min(0.05, (list.contentHeight - list.contentY) / list.height - 1))
        }
        onDragStarted: scroll.stop()

        Column {
            id: column

            spacing: 10 * Style.scaleFactor

            Repeater {
                id: rows

                model: root.product ? root.product.groups : null

                ExpandablePackageDelegate {
                    required property var model

                    width: list.width
                    group: model.qtObject
                    expanded: index === root.currentGroup
                    isAnimated: root.isOpen
                    onProductClicked: root.productClicked(item, product, root.movingOn(index, callback))
                    onSetupClicked: root.setupClicked(item, product, root.movingOn(index, callback))
                    onSelectClicked: {
                        if (groupIndex === 0 || root.product.groups.get(groupIndex - 1).isSufficient)
                            root.currentGroup = groupIndex
                    }
                }
            }
        }
    }

    NumberAnimation {
        id: scroll

        target: list
        property: "contentY"
        duration: 600
        easing.type: Easing.OutCubic
    }

    Base.WaveButton {
        id: addButton

        objectName: "addButton"
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 70 * Style.scaleFactor
        width: 300 * Style.scaleFactor
        height: 70 * Style.scaleFactor
        radius: Glass.radius
        enabled: root.isSufficient
        opacity: root.isSufficient ? 1 : 0.5
        palette.button: Style.lumet.acceptButton
        palette.buttonText: "white"
        font.pixelSize: 30 * Style.fontScaleFactor
        font.weight: Font.Medium
        text: root.product ? Style.price(root.product.sum) : ""
        onClicked: {
            root.next()
            root.closeWith(FlyingView.Addition)
        }
    }
}
