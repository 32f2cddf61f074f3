import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "../blocks"

// Items of one width in a row, with a light that slides under the current one.
T.Control {
    id: root

    property alias model: repeater.model
    property alias delegate: repeater.delegate
    property alias highlight: slider.sourceComponent
    property bool selectFirst: true
    property int currentIndex: selectFirst && itemCount > 0 ? 0 : -1
    readonly property Item currentItem: items[currentIndex] || null
    readonly property alias itemCount: repeater.count
    property var items: []

    property real minItemWidth: 200 * Style.scaleFactor
    property real maxTotalItemsWidth: 960 * Style.scaleFactor
    property real leftItemPadding: 45 * Style.scaleFactor
    property real rightItemPadding: 45 * Style.scaleFactor
    // In design pixels
    property real fontPixelSize: 22

    // What the layout has made of those
    property real itemWidth: minItemWidth
    property int shrinkage: 0

    // The items do not fit.
    signal dropWidget()

    component DefaultDelegate: T.AbstractButton {
        id: entry

        // Its selector
        required property Item context
        property color textColor: Style.lumet.sizeSelectorText
        readonly property real naturalWidth: Math.ceil(label.implicitWidth) + leftPadding + rightPadding

        function advise() {
            ring.advise()
        }

        function unadvise() {
            ring.unadvise()
        }

        width: context.itemWidth
        height: context.height
        leftPadding: Math.max(0, context.leftItemPadding - context.shrinkage * Style.scaleFactor)
        rightPadding: Math.max(0, context.rightItemPadding - context.shrinkage * Style.scaleFactor)
        focusPolicy: Qt.NoFocus
        onTextChanged: context.layOutLater()

        background: AdviceRing { id: ring }

        contentItem: Caption {
            id: label

            width: entry.availableWidth
            text: entry.text
            color: entry.textColor
            size: entry.context.fontPixelSize - entry.context.shrinkage
            wrapMode: Text.WordWrap
            maximumLineCount: 2
            elide: Text.ElideRight

            Behavior on color {
                ColorAnimation { duration: 125 }
            }
        }
    }

    function forceAdvise() {
        items.forEach(item => item.advise())
    }

    function forceUnadvise() {
        items.forEach(item => item.unadvise())
    }

    function forceLayout() {
        shrinkage = 0
        itemWidth = Math.max(minItemWidth, ...items.map(item => item.naturalWidth))
        if (itemWidth * items.length > maxTotalItemsWidth)
            dropWidget()
    }

    function forceLayoutForSize() {
        itemWidth = maxTotalItemsWidth / items.length
        shrinkToFit()
    }

    function shrinkToFit() {
        const naturalWidth = () => items.reduce((sum, item) => sum + item.naturalWidth, 0)
        while (naturalWidth() > maxTotalItemsWidth && fontPixelSize - shrinkage > 10)
            ++shrinkage
    }

    function layOutLater() {
        Qt.callLater(forceLayout)
    }

    implicitWidth: Math.max(0, itemCount * (itemWidth + spacing) - spacing)
    implicitHeight: 80 * Style.scaleFactor
    spacing: 5 * Style.scaleFactor
    palette.window: "#60000000"
    onItemsChanged: layOutLater()

    background: Rectangle {
        radius: height / 2
        color: root.palette.window
    }

    Loader {
        id: slider

        x: Math.max(0, root.currentIndex) * (root.itemWidth + root.spacing)
        width: root.itemWidth
        height: root.height
        visible: root.currentIndex >= 0
        sourceComponent: ChoiceLight {}

        Behavior on x {
            enabled: root.visible
            NumberAnimation { duration: 125; easing.type: Easing.OutQuad }
        }
    }

    Row {
        spacing: root.spacing

        Repeater {
            id: repeater

            onItemAdded: root.items = root.items.slice(0, index).concat([item], root.items.slice(index))
            onItemRemoved: root.items = root.items.filter(other => other !== item)
        }
    }
}
