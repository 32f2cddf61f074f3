import QtQuick 2.15
import "qrc:/components"

// The pages of a dish's steps side by side. Only the one in view exists, and its neighbour while they slide.
Rectangle {
    id: root

    property var steps: []
    property int currentIndex: -1
    property bool inPackage: false
    property url sizesImageSource
    property bool slides: true
    property real position: Math.max(0, currentIndex)

    readonly property real rowHeight: (width - 80 * Style.scaleFactor) / 4 * 7 / 5 + 16 * Style.scaleFactor

    signal modifierUpdated(int index)

    function currentPage() {
        const loader = pages.itemAt(currentIndex)
        return loader && loader.item
    }

    // The header, and two rows of four cards with a glimpse of a third, unless no step fills more than one.
    implicitHeight: 88 * Style.scaleFactor + (steps.some(step => step.modifiers && step.modifiers.count > 4)
                                              ? 2 * rowHeight + 64 * Style.scaleFactor : rowHeight)
    radius: 20 * Style.scaleFactor
    color: Style.surfaceLow
    clip: true

    Behavior on position {
        enabled: root.slides
        NumberAnimation { duration: 300; easing.type: Easing.OutCubic }
    }

    Repeater {
        id: pages
        model: root.steps.length

        Loader {
            x: (index - root.position) * width
            width: root.width
            height: root.height
            active: index === root.currentIndex || Math.abs(index - root.position) < 1

            sourceComponent: ModifierView {
                step: root.steps[index]
                inPackage: root.inPackage
                sizesImageSource: root.sizesImageSource
                onModifierUpdated: root.modifierUpdated(index)
            }
        }
    }
}
