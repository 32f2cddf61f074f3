import QtQuick 2.15
import "../.."
import "../../buttons"

Column {
    id: root

    property alias title: title.text
    readonly property bool hasChoice: translationManager.translations.count > 1

    visible: hasChoice
    spacing: 20 * Style.scaleFactor

    PageText { id: title }

    ListView {
        readonly property real fullWidth: count * (height + spacing) - spacing

        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(fullWidth, title.width)
        height: 100 * Style.scaleFactor
        orientation: ListView.Horizontal
        spacing: 30 * Style.scaleFactor
        interactive: fullWidth > width
        model: translationManager.translations

        delegate: LanguageButton {
            objectName: "language_" + language
            width: height
            height: 100 * Style.scaleFactor
            // A button outlives its row for a moment when the back office sends other languages.
            language: model.locale || ""
            scale: model.isActive ? 1 : pressed ? 0.85 : 0.9
            opacity: model.isActive ? 1 : 0.75
            onClicked: translationManager.setTranslation(model.uuid)

            Behavior on scale { NumberAnimation { duration: 150 } }
            Behavior on opacity { NumberAnimation { duration: 150 } }
        }
    }
}
