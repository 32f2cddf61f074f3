import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../views"
import "packageCardTimelineAnimations_1"

// The opened combo as a list of its slots, which expand one after the other.
ExtendablePackageCard {
    id: root

    // The first opening has not reached its last frame yet.
    readonly property bool keyframeTrackable: state !== openedState

    function callBasingDish() {
        list.callBasingDish()
    }

    function selectBasingDish() {
        list.selectBasingDish()
    }

    function getCurrentItemGeometry() {
        return list.mapToItem(root, list.getCurrentItemGeometry())
    }

    function report(signalOfCard, product, sourceRect, destRect, item, callback) {
        signalOfCard(product, list.mapToItem(root, sourceRect), list.mapToItem(root, destRect), item,
                     answer => list.mapToItem(root, callback(answer)))
    }

    page: page
    productCardState: "state_1_1"
    cartCardState: "state_1_2"
    openedState: "state_2"
    productCardMorph: ClosedProductCard_openedProduct { card: root }
    cartCardMorph: ClosedCartProductCard_openedProduct { card: root }

    MorphPage {
        id: page

        readonly property alias slots: slots
        readonly property alias footer: footer
        readonly property real margin: 30 * Style.scaleFactor

        card: root
        backToMenu.x: margin
        backToMenu.y: margin
        picture.x: (width - picture.width) / 2
        picture.y: margin
        picture.width: 350 * Style.scaleFactor
        name.x: margin
        name.y: slots.y
        name.z: 1
        name.width: width - 2 * margin
        name.height: 80 * Style.scaleFactor
        nameText.size: 25
        price.x: (width - price.width) / 2
        price.y: footer.y
        price.width: 360 * Style.scaleFactor
        price.height: footer.height
        priceText.size: 30
        priceText.text: product ? Style.price(product.sum) : ""
        onBackToMenuClicked: root.back()
        onInfoClicked: root.infoClicked()

        MorphSlot {
            id: slots
            y: 410 * Style.scaleFactor
            width: page.width
            height: page.height - y
            closedScale: root.xScaleCoef
            closedYScale: root.yScaleCoef

            Base.RoundedRectangle {
                anchors.fill: parent
                color: Style.surfaceLow
                leftTopRadius: 20 * Style.scaleFactor
                rightTopRadius: 20 * Style.scaleFactor
            }

            ExpandablePackageView {
                id: list
                anchors.fill: parent
                anchors.topMargin: page.name.height
                anchors.bottomMargin: footer.height
                model: root.groups
                animated: root.state === root.openedState
                onProductClicked: root.report(root.productClicked, product, sourceRect, destRect, item, callback)
                onSetupClicked: root.report(root.setupClicked, product, sourceRect, destRect, item, callback)
            }
        }

        MorphSlot {
            id: footer
            y: page.height - height
            width: page.width
            height: bar.height
            closedCentre: root.isClosing ? page.closedPoint(centre) : Qt.point(centre.x, centre.y + height + 16 * Style.scaleFactor)
            closedScale: root.isClosing ? page.closedScale : 1

            ButtonBar {
                id: bar
                width: parent.width
                backButton.text: qsTr("Back")
                nextButton.text: root.isSetupMode ? qsTr("Save") : qsTr("Add")
                nextButton.enabled: !!root.product && root.product.isSufficient
                onBack: root.back()
                onNext: root.next()
            }
        }
    }
}
