import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../views"

// Offers what goes with a dish, list by list, before the dish is added.
BlurPopup {
    id: root

    property var callback: null
    property var closeCallback: null
    property int pageIndex: 0
    property var lists: []
    readonly property QtObject currentList: lists[pageIndex] || null
    readonly property bool hasChoice: currentList !== null
            && currentList.goods.toVarArray().some(good => good.amount > 0)

    // A good that needs the product page
    signal relatedGoodClicked(QtObject product)
    signal simpleGoodClicked(QtObject product)

    // The draft's lists, without those of which nothing is on sale
    function offers() {
        return storage.relatedGoods.toVarArray()
            .filter(list => list.goods.toVarArray().some(good => good.isEnabled && !good.hidden))
    }

    function openRelatedForProduct(callback) {
        reset()
        lists = offers()
        root.callback = callback
        pageIndex = 0
        open()
    }

    function goodEnd() {
        closeCallback = callback
        close()
    }

    function reset() {
        callback = null
        closeCallback = null
        lists = []
    }

    function proceed() {
        // The second half of a double tap would skip a list.
        if (pages.moving)
            return
        if (pageIndex < lists.length - 1)
            ++pageIndex
        else
            goodEnd()
    }

    function cancel() {
        for (const list of storage.relatedGoods.toVarArray())
            list.goods.toVarArray().forEach(good => good.setAmountToZero())
        goodEnd()
    }

    function choose(good) {
        if (good.isSimple)
            simpleGoodClicked(good)
        else if (good.amount > 0)
            good.setAmountToZero()
        else
            relatedGoodClicked(good)
    }

    width: 982 * Style.tavrin.scaleFactor
    height: pages.y + pages.height + 130 * Style.tavrin.scaleFactor
    borderWidth: 5 * Style.tavrin.scaleFactor

    CornerTab { onClicked: root.cancel() }

    Item {
        id: pages

        property real position: root.pageIndex
        readonly property bool moving: slide.running

        anchors.horizontalCenter: parent.horizontalCenter
        y: 70 * Style.tavrin.scaleFactor
        width: 972 * Style.tavrin.scaleFactor
        height: 970 * Style.tavrin.scaleFactor
        clip: true

        Repeater {
            model: root.lists.length

            Loader {
                id: slot

                readonly property QtObject list: root.lists[index] || null

                x: (index - pages.position) * width
                width: pages.width
                height: pages.height
                visible: Math.abs(x) < width
                active: (root.isOpen || root.moving) && Math.abs(index - root.pageIndex) <= 1

                sourceComponent: RelatedGoodsPage {
                    list: slot.list
                    onGoodClicked: root.choose(good)
                }
            }
        }

        Behavior on position {
            enabled: root.isOpen

            NumberAnimation { id: slide; duration: 200 }
        }
    }

    Pill {
        objectName: "nextButton"
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.top: pages.bottom
        width: 326 * Style.tavrin.scaleFactor
        secondary: !root.hasChoice
        text: root.hasChoice ? qsTr("Add") : qsTr("Next")
        onClicked: root.proceed()
    }
}
