import QtQuick 2.15
import "qrc:/components"
import ".."
import "../blocks"

Column {
    id: root

    property QtObject group
    readonly property bool isSufficient: !group || group.isSufficient

    visible: options.count > 0
    spacing: 40 * Style.scaleFactor

    BodyText {
        width: root.width
        text: (root.group ? root.group.name : "") + (root.isSufficient ? "" : " (Выберите значение)")
        color: root.isSufficient ? "black" : Look.error
        size: 32
        font.weight: Font.DemiBold
        wrapMode: Text.Wrap
    }

    ModifierRow {
        id: options
        width: root.width
        owner: root.group
    }
}
