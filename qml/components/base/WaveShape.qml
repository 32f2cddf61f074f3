import QtQuick 2.15
import QtGraphicalEffects 1.15
import "impl"

// A button's face of any form: `shape` with the waves in it, drawn through `mask`.
Item {
    id: root

    required property Item shape
    required property Item mask
    property Item waveItem: WaveItem {}

    OpacityMask {
        anchors.fill: parent
        z: root.shape.z + 1
        source: root.shape
        maskSource: root.mask
    }

    Component.onCompleted: {
        for (const item of [shape, mask]) {
            item.parent = root
            item.visible = false
        }
        waveItem.parent = shape
        waveItem.anchors.fill = shape
    }
}
