import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

// The page of one dish: its picture or video, its sizes and its options.
FlyingView {
    id: root

    property bool openedFromCombo: false

    readonly property string name: traits.name
    readonly property string description: product ? product.description : ""
    readonly property real price: product ? product.price : 0
    readonly property real sum: product ? product.sum : 0
    readonly property int displayType: traits.isDish ? product.modifiersDisplayType : ModifiersDisplayType.All
    readonly property QtObject scaleModel: product && product.scale || null
    readonly property ShownItemsModel sizesModel: ShownItemsModel {
        source: root.scaleModel ? root.scaleModel.productSizes : null
    }
    readonly property ShownItemsModel modifierGroupsModel: ShownItemsModel {
        source: root.product && root.product.groupModifiers || null
        withHidden: true
    }

    // One that was not downloaded counts as none.
    readonly property var cardMedium: {
        const medium = product ? product.mediaRoleInfoQml.Card : null
        return medium && MediaFiles.has(medium.id) ? medium : null
    }
    readonly property int mediaType: cardMedium ? cardMedium.type : MediaType.Image
    readonly property url mediaSource: !cardMedium
        ? Style.themeImage("product_card_background.png", "qrc:/lumet/product_view_stubs/background.jpg")
        : cardMedium.type === MediaType.Video ? MediaFiles.url(cardMedium.id) : Style.mediaImage(cardMedium.id)

    signal warnGroup(int row, QtObject group)

    function open(item, product, image = null, openedFromCombo = false, openedFromCart = false) {
        root.openedFromCombo = openedFromCombo
        root.openedFromCart = openedFromCart
        fly(item, product, image)
        flickable.rewind()
    }

    function add() {
        for (let row = 0; row < modifierGroupsModel.count; ++row) {
            const group = modifierGroupsModel.get(row)
            if (!group.isSufficient)
                return warnGroup(row, group)
        }
        closeWith(FlyingView.Addition)
    }

    landsInCart: !openedFromCombo && !openedFromCart
    pictureSource: cardMedium ? "" : traits.pictureOfSize()
    pictureFillMode: Image.PreserveAspectCrop
    animationDestImageRect: Qt.rect(0, 0, width, width)
    onWarnGroup: pane.modifiersView.warnGroup(row, group, flickable.scrollTo)
    onQuickAddFinished: {
        reason = FlyingView.Addition
        closed(reason)
    }

    backdrop: Rectangle {
        anchors.fill: parent
        color: Style.lumet.backgroundColor

        RotatingMedia {
            anchors.fill: parent
            mediaType: root.mediaType
            source: root.mediaSource
        }
    }

    Traits {
        id: traits
        good: root.product
    }

    Flickable {
        id: flickable

        function scrollTo(groupView) {
            scroll.to = Math.min(groupView.mapToItem(pane, 0, 0).y, contentHeight - height)
            scroll.restart()
        }

        function rewind() {
            scroll.stop()
            cancelFlick()
            contentY = 0
        }

        anchors.fill: parent
        contentHeight: pane.y + pane.height
        boundsBehavior: Flickable.StopAtBounds
        onDragStarted: scroll.stop()

        ProductPane {
            id: pane

            y: Math.max(0.4 * root.height, root.height - height)
            width: root.width
            view: root
        }
    }

    NumberAnimation {
        id: scroll

        target: flickable
        property: "contentY"
        duration: 500
        easing.type: Easing.OutQuad
    }

    PageBackButton {
        palette.button: "#80404040"
        endColor: "#A0202020"
        onClicked: root.closeWith(FlyingView.Cancellation)
    }

    ProductBar {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 55 * Style.scaleFactor
        sourceItem: flickable
        sizesModel: settings.sizeSelectorOnTop ? null : root.sizesModel
        sum: root.sum
        canAdd: !root.isAnimating
        onAddClicked: root.add()
    }
}
