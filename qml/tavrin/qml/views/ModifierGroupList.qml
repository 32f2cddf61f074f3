import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../delegates"

// The options of a dish: one tab for its own, and one for each group.
Item {
    id: root

    property QtObject product
    readonly property var tabs: {
        if (!product)
            return []
        const shown = list => list.toVarArray().filter(modifier => !modifier.hidden)
        const own = { name: qsTr("Modifiers"), group: null, modifiers: shown(product.modifiers) }
        const groups = product.groupModifiers.toVarArray()
                .map(group => ({ name: group.name, group, modifiers: shown(group.modifiers) }))
        return [own].concat(groups).filter(tab => tab.modifiers.length > 0)
    }
    property int chosenIndex: 0
    // Another size may offer fewer groups.
    readonly property int currentIndex: Math.min(chosenIndex, tabs.length - 1)
    readonly property bool isLastTab: currentIndex === tabs.length - 1
    readonly property bool moving: slide.running

    function firstIncomplete() {
        return tabs.findIndex(tab => tab.group && !tab.group.isSufficient)
    }

    // Whether all tabs before that one have their required choices. If not, the guest is shown the first that has not.
    function requireBefore(index) {
        const missing = firstIncomplete()
        if (missing < 0 || missing >= index)
            return true
        chosenIndex = Math.min(missing, currentIndex)
        views.itemAt(currentIndex).errorSignalize()
        return false
    }

    function moveTo(index) {
        if (index < currentIndex || requireBefore(index))
            chosenIndex = index
    }

    clip: true
    onProductChanged: chosenIndex = 0
    onCurrentIndexChanged: if (currentIndex >= 0) tabStrip.positionViewAtIndex(currentIndex, ListView.Contain)

    Item {
        id: slider

        property real position: Math.max(0, root.currentIndex)

        anchors.fill: parent
        anchors.topMargin: tabStrip.y + tabStrip.height

        Repeater {
            id: views
            model: root.tabs.length

            ModifierView {
                required property int index
                readonly property var tab: root.tabs[index] || { group: null, modifiers: [] }

                x: (index - slider.position) * width
                width: slider.width
                height: slider.height
                visible: Math.abs(x) < width
                group: tab.group
                modifiers: tab.modifiers

                Fade {
                    width: parent.width
                    height: 24 * Style.tavrin.scaleFactor
                    visible: parent.isScrolled
                    solid: 0.6
                }
            }
        }

        Behavior on position {
            enabled: root.visible

            NumberAnimation { id: slide; duration: 200 }
        }
    }

    Rectangle {
        width: parent.width
        height: tabStrip.y
        color: Style.tavrin.primary
    }

    ListView {
        id: tabStrip

        readonly property real tabWidth: root.width / (count > 3 ? 3.5 : 3)

        anchors.horizontalCenter: parent.horizontalCenter
        y: 8 * Style.tavrin.scaleFactor
        width: Math.min(root.width, count * tabWidth)
        height: 62 * Style.tavrin.scaleFactor
        orientation: ListView.Horizontal
        interactive: count > 3
        model: root.tabs.length

        delegate: ProductModifierListDelegate {
            width: tabStrip.tabWidth
            height: tabStrip.height
            text: root.tabs[index] ? root.tabs[index].name : ""
            isCurrent: index === root.currentIndex
            onClicked: root.moveTo(index)
        }
    }
}
