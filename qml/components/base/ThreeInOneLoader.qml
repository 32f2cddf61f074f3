import QtQuick 2.15

// Three pages in a ring, of which one is shown. The host fills the page that is to come in, then calls next() or back().
Item {
    id: root

    property Component component_1
    property Component component_2: component_1
    property Component component_3: component_1
    property bool isHorizontal: false
    property int animationDuration: 600
    property int currentIndex: 1

    readonly property var loaders: [first, second, third]
    readonly property Item previousItem: loaders[(currentIndex + 2) % 3].item
    readonly property Item currentItem: loaders[currentIndex].item
    readonly property Item nextItem: loaders[(currentIndex + 1) % 3].item
    readonly property bool moving: loaders[currentIndex].offset !== 0

    function next() {
        currentIndex = (currentIndex + 1) % 3
    }

    function back() {
        currentIndex = (currentIndex + 2) % 3
    }

    component Slot: Loader {
        id: slot

        property Item ring: parent
        property int position
        // -1 before the view, 1 behind it.
        property real offset: 0

        x: ring.isHorizontal ? offset * width : 0
        y: ring.isHorizontal ? 0 : offset * height
        width: ring.width
        height: ring.height
        opacity: 1 - Math.abs(offset)
        visible: opacity > 0
        state: ["visible", "nextHidden", "prevHidden"][(position - ring.currentIndex + 3) % 3]

        states: [
            State { name: "visible"; PropertyChanges { target: slot; offset: 0 } },
            State { name: "prevHidden"; PropertyChanges { target: slot; offset: -1 } },
            State { name: "nextHidden"; PropertyChanges { target: slot; offset: 1 } }
        ]

        transitions: [
            Transition { from: "prevHidden"; to: "nextHidden"; reversible: true },
            Transition {
                enabled: slot.ring.visible

                NumberAnimation { property: "offset"; duration: slot.ring.animationDuration; easing.type: Easing.OutQuad }
            }
        ]

        // A page that is leaving takes no more touches.
        MouseArea {
            anchors.fill: parent
            z: 1
            visible: slot.state !== "visible"
            preventStealing: true
        }
    }

    Slot { id: first; position: 0; sourceComponent: root.component_1 }
    Slot { id: second; position: 1; sourceComponent: root.component_2 }
    Slot { id: third; position: 2; sourceComponent: root.component_3 }
}
