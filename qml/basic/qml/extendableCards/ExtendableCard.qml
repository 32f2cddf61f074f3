import QtQuick 2.15
import "qrc:/components"
import "../delegates"

// A panel that grows out of a tile or a line of the cart and shrinks back. Rectangles are in the window's coordinates.
// Each opening ends with exactly one closed(), however it is cut short.
Item {
    id: root

    property QtObject product
    // A line of the basket, or a combo's dish, is being changed.
    property bool isSetupMode: false
    property int animationDuration: 600

    // The closed card: where an opening starts and where a closing ends.
    property real startSourceX
    property real startSourceY
    property real startSourceWidth
    property real startSourceHeight
    // Where the tile is after its grid has scrolled. A closing without a target goes there.
    property real startDestX
    property real startDestY
    property real startDestWidth
    property real startDestHeight
    property real finishX: 0
    property real finishY: 0
    property real finishWidth: width
    property real finishHeight: height
    readonly property real xScaleCoef: startSourceWidth / Math.max(1, finishWidth)
    readonly property real yScaleCoef: startSourceHeight / Math.max(1, finishHeight)

    // From the start of the opening to closed().
    readonly property alias isOpen: run.isOpen
    readonly property alias isClosing: run.isClosing
    // A morph runs, and the card takes no touches.
    readonly property bool moving: !!run.morph && run.morph.transition.running
    // The card fades away as it closes.
    property bool withFading: false

    // Each kind of card brings its page, its morphs and the names of its states.
    property Item page
    property Item productCardMorph
    property Item cartCardMorph
    property string productCardState: "closedProductCard"
    property string cartCardState: "closedCartProductCard"
    property string openedState: "openedProduct"

    readonly property alias dim: dim
    readonly property alias panel: panel
    readonly property alias cartLine: cartLine
    readonly property alias tilePictureSize: run.tilePictureSize
    readonly property string closedShape: run.morph ? run.morph.closedShape : "tile"
    // The closed card has name and price under its picture.
    readonly property bool hasClosedTexts: closedShape === "tile" && startSourceHeight > 1.2 * startSourceWidth
    readonly property rect closedPicture: {
        const isLine = closedShape === "cartLine"
        const inset = isLine || closedShape === "tile" && settings.productCardType === 2 ? 8 * Style.scaleFactor : 0
        const size = isLine ? 184 * Style.scaleFactor : Math.max(1, Math.min(startSourceWidth, startSourceHeight) - 2 * inset)
        return Qt.rect(startSourceX + (isLine ? inset : (startSourceWidth - size) / 2), startSourceY + inset,
                       size, size)
    }

    signal back()
    signal next()
    signal opened()
    signal closed()
    signal infoClicked()
    // The page has its product, and is about to be shown.
    signal aboutToOpen()
    // Just before opened().
    signal baseOpened()

    function setStartSourceRect(rect) {
        startSourceX = rect.x
        startSourceY = rect.y
        startSourceWidth = rect.width
        startSourceHeight = rect.height
    }

    function openFromProductCard(product, sourceRect, destRect, immediately) {
        openWith(productCardMorph, productCardState, product, sourceRect, destRect, immediately)
    }

    function openFromCartCard(product, sourceRect, destRect, immediately) {
        openWith(cartCardMorph, cartCardState, product, sourceRect, destRect, immediately)
    }

    function closeToProductCard(destRect, immediately) {
        closeWith(productCardMorph, productCardState, destRect, immediately)
    }

    function closeToCartCard(destRect, immediately) {
        closeWith(cartCardMorph, cartCardState, destRect, immediately)
    }

    function openWith(morph, closedState, good, sourceRect, destRect, immediately) {
        if (isOpen)
            return
        setStartSourceRect(sourceRect)
        startDestX = destRect.x
        startDestY = destRect.y
        startDestWidth = destRect.width
        startDestHeight = destRect.height
        withFading = false
        run.isClosing = false
        run.isOpen = true
        state = closedState
        run.take(morph)
        run.tilePictureSize = closedPicture.width
        product = good
        visible = true
        aboutToOpen()
        play(morph, true, immediately, () => {
            state = openedState
            baseOpened()
            opened()
        })
    }

    function closeWith(morph, closedState, destRect, immediately) {
        if (!isOpen || isClosing && !immediately)
            return
        setStartSourceRect(destRect || Qt.rect(startDestX, startDestY, startDestWidth, startDestHeight))
        run.isClosing = true
        play(morph, false, immediately, () => {
            state = closedState
            run.isOpen = false
            closed()
        })
    }

    // Takes the place of a morph that still runs, whose `then` is dropped.
    function play(morph, forwards, immediately, then) {
        run.take(morph)
        run.then = then
        if (!immediately)
            return forwards ? morph.moveToFinish() : morph.moveToStart()
        if (forwards)
            morph.moveToFinishImmediately()
        run.finish()
    }

    visible: false
    state: productCardState

    QtObject {
        id: run

        property bool isOpen: false
        property bool isClosing: false
        property real tilePictureSize: 0
        // The one morph that holds the items of the page.
        property Item morph
        property var then: null

        function take(next) {
            if (morph) {
                morph.moveToStartImmediately()
                morph.enabled = false
            }
            morph = next
            morph.enabled = true
        }

        function finish() {
            const action = then
            then = null
            action()
        }
    }

    Rectangle {
        id: dim
        anchors.fill: parent
        color: "#80000000"
    }

    MouseArea {
        anchors.fill: parent
        // Above the page unless that is at rest: the second half of a double tap must not land on it.
        z: root.moving || root.isClosing ? 10 : 0
    }

    Rectangle {
        id: panel

        // 0 closed, 1 opened.
        property real travel: 1

        x: root.startSourceX + (root.finishX - root.startSourceX) * travel
        y: root.startSourceY + (root.finishY - root.startSourceY) * travel
        width: root.startSourceWidth + (root.finishWidth - root.startSourceWidth) * travel
        height: root.startSourceHeight + (root.finishHeight - root.startSourceHeight) * travel
        radius: 20 * Style.scaleFactor
        color: Style.surface

        Loader {
            id: cartLine
            width: root.startSourceWidth
            height: root.startSourceHeight
            opacity: 0
            active: opacity > 0

            sourceComponent: CartProductCard {
                objectName: ""
                product: root.product
                contentOnly: true
            }
        }
    }

    Connections {
        target: run.morph
        function onMovingToStartCompleted() { run.finish() }
        function onMovingToFinishCompleted() { run.finish() }
    }
}
