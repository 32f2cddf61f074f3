import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import ".."
import "../blocks"

T.AbstractButton {
    id: root

    property QtObject model
    property bool selected: !!model && model.amount > 0

    objectName: "modifier"
    width: Math.max(implicitWidth, 214 * Style.scaleFactor)
    implicitWidth: implicitContentWidth + leftPadding + rightPadding
    implicitHeight: 144 * Style.scaleFactor
    horizontalPadding: 20 * Style.scaleFactor
    verticalPadding: 30 * Style.scaleFactor
    focusPolicy: Qt.NoFocus

    background: Rectangle {
        radius: 24 * Style.scaleFactor
        color: root.selected ? "#FCF6F2" : Look.field
        border.width: root.selected ? 2 * Style.scaleFactor : 0
        border.color: Look.accent
    }

    contentItem: Column {
        spacing: 6 * Style.scaleFactor

        BodyText {
            // A tile must not be wider than the page.
            width: Math.min(implicitWidth, 880 * Style.scaleFactor)
            elide: Text.ElideRight
            text: root.model ? root.model.name : ""
            font.weight: Font.DemiBold
        }

        BodyText { text: root.model ? "+ " + Look.price(root.model.price) : "" }
    }
}
