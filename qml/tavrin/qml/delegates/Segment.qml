import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "../blocks"

// An entry of a MultiSwitcher.
T.AbstractButton {
    id: root

    property int weight: Font.Bold
    readonly property bool isCurrent: ListView.isCurrentItem

    height: ListView.view ? ListView.view.height : 0
    horizontalPadding: 16 * Style.tavrin.scaleFactor
    focusPolicy: Qt.NoFocus

    contentItem: NameText {
        text: root.text
        color: root.isCurrent ? Style.tavrin.primaryOn : Style.tavrin.surfaceOn
        font.weight: root.weight
        maximumLineCount: 3
        lineHeight: 0.85
        wrapMode: Text.WordWrap
        fontSizeMode: Text.Fit
        minimumPixelSize: 15 * Style.tavrin.fontScaleFactor
    }
}
