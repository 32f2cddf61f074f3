import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base/impl" as Impl

// The page of a good, which grows out of its card and shrinks back into it or into the cart button.
Item {
    id: root

    enum Reason { Cancellation, Addition }

    default property alias content: page.data
    property alias backdrop: backdrop.data
    // The backdrop with the picture on it, for glass to blur
    readonly property alias stage: stage

    property QtObject product
    property Item sourceItem
    property Item sourceImage
    property Item cartButton
    property bool openedFromCart: false
    // An addition ends in the cart button, and not in the card.
    property bool landsInCart: !openedFromCart
    property int reason: FlyingView.Cancellation
    // Left for whoever listens to closed() to run
    property var closeHandler: null

    // None for a page that has no picture
    property url pictureSource
    property alias pictureFillMode: picture.fillMode
    property rect animationDestRect: Qt.rect(0, 0, width, height)
    property rect animationDestImageRect

    property bool isOpen: false
    // From open() to closed()
    readonly property bool isBusy: visible && !flight.isQuickAdd
    readonly property bool isAnimating: flight.running
    readonly property bool moving: flight.running

    signal openStarted()
    signal opened()
    signal closeStarted(int reason)
    signal closed(int reason)
    signal quickAddFinished()

    function fly(item, product, image) {
        prepare(item, image, false)
        root.product = product
        flight.destRect = animationDestRect
        flight.destImageRect = animationDestImageRect
        flight.restartForward()
        openStarted()
    }

    function quickAddAnimation(item, product, image = null) {
        if (isBusy)
            return
        prepare(item, image, true)
        flight.destRect = flight.destImageRect = cartPoint()
        flight.restartForward()
    }

    function close() {
        if (!isBusy || !flight.isForward)
            return
        if (reason === FlyingView.Addition && landsInCart)
            flight.sourceRect = flight.sourceImageRect = cartPoint()
        else
            aimAtCard()
        flight.restartBack()
        closeStarted(reason)
    }

    function closeWith(reason) {
        root.reason = reason
        close()
    }

    function closeAtOnce() {
        const wasBusy = isBusy
        hide()
        reason = FlyingView.Cancellation
        if (wasBusy)
            closed(reason)
    }

    function prepare(item, image, isQuickAdd) {
        flight.stop()
        flight.value = 0
        flight.isQuickAdd = isQuickAdd
        reason = FlyingView.Cancellation
        isOpen = false
        sourceItem = item || null
        sourceImage = image || null
        aimAtCard()
        visible = true
    }

    // A good without a card, such as a scanned one, comes from beyond the corner.
    function aimAtCard() {
        const rectOf = item => item.mapToItem(root, 0, 0, item.width, item.height)
        const card = Qt.size(Style.lumet.productCardWidth, Style.lumet.productCardHeight)
        const from = sourceItem ? rectOf(sourceItem) : Qt.rect(-card.width, -card.height, card.width, card.height)
        flight.sourceRect = from
        flight.sourceImageRect = sourceImage ? rectOf(sourceImage) : Qt.rect(from.x, from.y, from.width, from.width)
    }

    function cartPoint() {
        const point = cartButton ? cartButton.mapToItem(root, cartButton.width / 2, cartButton.height / 2)
                                 : Qt.point(width / 2, height)
        return Qt.rect(point.x, point.y, 0, 0)
    }

    function hide() {
        flight.stop()
        visible = false
        isOpen = false
        product = null
        sourceItem = null
        sourceImage = null
    }

    function land() {
        if (flight.isQuickAdd) {
            hide()
            quickAddFinished()
        } else if (flight.isForward) {
            isOpen = true
            opened()
        } else {
            hide()
            closed(reason)
        }
    }

    // The back office may take a line out of the basket while its page is open.
    function closeWithoutProduct() {
        if (isBusy && !product && flight.isForward)
            closeAtOnce()
    }

    visible: false
    onProductChanged: Qt.callLater(closeWithoutProduct)

    ProductViewAnimation {
        id: flight

        readonly property bool hidesCard: root.isBusy && root.reason === FlyingView.Cancellation

        onFinished: root.land()
    }

    MouseArea {
        anchors.fill: parent
        visible: root.isBusy
    }

    Item {
        id: stage

        anchors.fill: parent

        Item {
            id: backdrop

            anchors.fill: parent
            visible: root.isBusy
        }

        // Where the page is on its way: the card, and the backdrop fading in over it.
        Item {
            x: flight.pageRect.x
            y: flight.pageRect.y
            width: flight.pageRect.width
            height: flight.pageRect.height
            visible: flight.running

            ShaderEffectSource {
                anchors.fill: parent
                sourceItem: root.sourceItem
                hideSource: flight.hidesCard
            }

            Impl.RoundedShader {
                readonly property Item page: ShaderEffectSource {
                    sourceItem: flight.running && root.isBusy ? backdrop : null
                    hideSource: true
                }
                readonly property real factor: Math.max(width / root.width, height / root.height)
                readonly property size pageSize: Qt.size(root.width * factor, root.height * factor)
                readonly property real corner: flight.backgroundRadius

                anchors.fill: parent
                opacity: flight.backgroundAlpha
                radii: Qt.vector4d(corner, corner, corner, corner)
                painter: "uniform sampler2D page;
                          uniform highp vec2 pageSize;
                          lowp vec4 paint(highp vec2 point) {
                              return texture2D(page, point / pageSize + 0.5) * cover(point);
                          }"
            }
        }

        Item {
            x: flight.imageRect.x
            y: flight.imageRect.y
            width: flight.imageRect.width
            height: flight.imageRect.height
            visible: root.pictureSource != ""

            // The card's small picture, until the large one is loaded.
            ShaderEffectSource {
                anchors.fill: parent
                visible: picture.status !== Image.Ready
                sourceItem: root.pictureSource != "" ? root.sourceImage : null
                hideSource: flight.hidesCard
            }

            Image {
                id: picture

                objectName: "picture"
                anchors.fill: parent
                source: root.pictureSource
                sourceSize: Qt.size(root.animationDestImageRect.width, root.animationDestImageRect.height)
                asynchronous: true
            }
        }
    }

    Item {
        id: page

        anchors.fill: parent
        visible: root.isBusy && opacity > 0
        opacity: flight.contentOpacity
        // The answer is given, also for a second finger that is still on the page.
        enabled: flight.isForward
    }

    // A quick add lets the guest go on, unless somebody waits for its end.
    MouseArea {
        anchors.fill: parent
        visible: flight.running && (root.isBusy || !!root.closeHandler)
    }
}
