import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"
import "../views"
import "productCardTimelineAnimations"

// The opened dish: its size, its options and its amount, and then what goes well with it.
ExtendableCard {
    id: root

    enum CloseType { ProductCard, CartCard, Image }

    // What the guest has confirmed since the card opened: the dish, then a related good.
    property var products: []
    // The dish belongs to a combo.
    property bool isFromPackageMode: false
    property alias withSizes: stepBar.withSizes

    readonly property alias relatedPane: relatedPane
    readonly property bool showsRelated: state === "openedProductRelateds"
    readonly property bool isLastStep: stepBar.currentIndex >= stepBar.count - 1

    // The host asks, and calls `callback` if the guest is of age.
    signal ageVerificationRequired(var callback)

    function close(closeType, destRect, immediately) {
        if (closeType === ExtendableProductCard.CartCard)
            closeToCartCard(destRect, immediately)
        else if (closeType === ExtendableProductCard.Image)
            closeToImage(destRect, immediately)
        else
            closeToProductCard(destRect, false, immediately)
    }

    function closeToProductCard(destRect, fading, immediately) {
        if (isOpen && !isClosing)
            withFading = !!fading
        closeWith(closingMorph(productCardMorph), productCardState, destRect, immediately)
    }

    function closeToCartCard(destRect, immediately) {
        closeWith(closingMorph(cartCardMorph), cartCardState, destRect, immediately)
    }

    function closeToImage(destRect, immediately) {
        closeWith(closingMorph(imageMorph), productCardState, destRect, immediately)
    }

    function closingMorph(morph) {
        if (!showsRelated)
            return morph
        if (!isClosing)
            relatedsMorph.closedShape = morph.closedShape
        return relatedsMorph
    }

    // `isRevertMode`: the guest comes back from a related good, and the card stands for the first dish again.
    function toRelatedProducts(isRevertMode) {
        play(slideMorph, true, false, () => {
            state = "openedProductRelateds"
            if (isRevertMode)
                product = products[0]
        })
    }

    function toRelatedProduct() {
        play(slideMorph, false, false, () => state = openedState)
    }

    function cleanUp(nextProduct) {
        withSizes = true
        withFading = false
        product = nextProduct || null
        products = []
        isSetupMode = false
        isFromPackageMode = false
    }

    function goOn() {
        const step = modifierPages.currentPage()
        if (step && !step.isSufficient)
            return step.errorSignalize()
        if (!isLastStep)
            return ++stepBar.currentIndex
        products = products.concat(product)
        if (products.length === 1 && relatedGoods.count > 0)
            toRelatedProducts(false)
        else
            next()
    }

    function leaveDish() {
        if (products.length === 0)
            return back()
        product.setAmountToZero()
        toRelatedProducts(true)
    }

    function takeRelated(good) {
        const take = () => {
            if (!showsRelated || moving)
                return
            good.increaseAmount()
            product = good
            toRelatedProduct()
        }
        if (Rules.needsAgeCheck(good, customer.isAdult))
            ageVerificationRequired(take)
        else
            take()
    }

    page: page
    productCardMorph: ClosedProductCard_openedProduct { card: root }
    cartCardMorph: ClosedCartProductCard_openedProduct { card: root }
    onAboutToOpen: stepBar.setup()

    ClosedImage_openedProduct { id: imageMorph }
    ClosedImage_openedProductRelateds { id: relatedsMorph }
    OpenedProduct_openedProductRelateds { id: slideMorph }

    GoodTraits {
        id: traits
        good: root.product
    }

    ShownItemsModel {
        id: relatedGoods
        source: root.isSetupMode || root.isFromPackageMode || storage.relatedGoods.count === 0
                ? null : storage.relatedGoods.get(0).goods
    }

    SteppedPage {
        id: page
        card: root
        horizontalPadding: 45 * Style.scaleFactor
        topPadding: 80 * Style.scaleFactor
        bottomPadding: 80 * Style.scaleFactor
        description: product && settings.productDescriptionTypes.includes("card") ? product.description : ""
        info.visible: !!product && product.foodValueFat + product.foodValueProtein + product.foodValueCarbohydrate
                                   + product.foodValueCaloricity > 0
        counter.height: traits.hasCounter && !traits.clonesWhenAdded && !root.isFromPackageMode ? 60 * Style.scaleFactor : 0
        steps.height: stepBar.count > 1 ? stepBar.implicitHeight : 0
        block.height: stepBar.count > 0 ? modifierPages.implicitHeight : 0
        backButton.text: stepBar.currentIndex > 0 ? qsTr("Back") : qsTr("Close")
        onBackClicked: stepBar.currentIndex > 0 ? --stepBar.currentIndex : root.back()
        nextButton.text: !root.isLastStep ? qsTr("Next") : root.isSetupMode ? qsTr("Save") : qsTr("Add")
        onNextClicked: root.goOn()
        onBackToMenuClicked: root.leaveDish()
        onInfoClicked: root.infoClicked()

        counter.data: Counter {
            anchors.horizontalCenter: parent.horizontalCenter
            height: 60 * Style.scaleFactor
            count: traits.amount
            fontSize: 30
            minusEnabled: traits.amount > 1
            onMinusClicked: root.product.decreaseAmount()
            onPlusClicked: root.product.increaseAmount()
        }

        steps.content: ProductStepView {
            id: stepBar
            width: parent.width
            product: root.product
            onProductChanged: setup()
            onWithSizesChanged: setup()
        }

        block.content: ModifierPages {
            id: modifierPages
            width: parent.width
            steps: stepBar.steps
            currentIndex: stepBar.currentIndex
            inPackage: root.isFromPackageMode
            sizesImageSource: root.product ? Style.mediaImage(root.product.defaultImageId) : ""
            slides: root.state === root.openedState
            onModifierUpdated: stepBar.update(index)
        }
    }

    MorphSlot {
        id: relatedPane

        property real shift: 0

        x: root.finishX + page.horizontalPadding + shift
        y: root.finishY + page.topPadding
        width: page.contentWidth
        height: page.height - page.topPadding - page.bottomPadding
        fade: 0
        closedCentre: Qt.point(root.startSourceX + root.startSourceWidth / 2, root.startSourceY + root.startSourceHeight / 2)
        closedScale: page.closedScale

        Loader {
            id: pane
            anchors.fill: parent
            active: root.products.length > 0 && relatedGoods.source !== null
            source: "qrc:/basic/qml/views/RelatedProductsView_%1.qml".arg(settings.relatedProductsBlockType)
            onLoaded: item.model = relatedGoods
        }
    }

    Connections {
        target: pane.item
        function onProductClicked(product) { root.takeRelated(product) }
        function onSkipClicked() { root.next() }
    }

    Connections {
        target: root.product && root.product.scale || null
        // The options follow the size after this signal.
        function onActiveSizeChanged() { Qt.callLater(stepBar.setup) }
    }
}
