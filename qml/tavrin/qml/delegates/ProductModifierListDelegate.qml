import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// A tab over the options.
T.AbstractButton {
    id: root

    property bool isCurrent: false

    objectName: "tab"
    horizontalPadding: 16 * Style.tavrin.scaleFactor
    focusPolicy: Qt.NoFocus

    background: Base.RoundedRectangle {
        color: root.isCurrent ? Style.tavrin.primary : Style.tavrin.surfaceLow
        leftBottomRadius: 30 * Style.tavrin.scaleFactor
        rightBottomRadius: 30 * Style.tavrin.scaleFactor
    }

    contentItem: NameText {
        text: root.text
        color: root.isCurrent ? Style.tavrin.surfaceOn : Style.tavrin.midGray
    }
}
