import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// The logo over the categories, and the active language where there is a choice.
Fade {
    id: root

    readonly property QtObject languages: translationManager.translations

    signal languageClicked()

    height: (languages.count > 1 ? 280 : 205) * Style.tavrin.scaleFactor
    solid: 0.8

    Logo {
        y: 23 * Style.tavrin.scaleFactor
        width: 262 * Style.tavrin.scaleFactor
        height: 124 * Style.tavrin.scaleFactor
    }

    Pressable {
        objectName: "languageButton"
        anchors.horizontalCenter: parent.horizontalCenter
        y: 160 * Style.tavrin.scaleFactor
        width: label.width
        height: 55 * Style.tavrin.scaleFactor
        visible: root.languages.count > 1
        onClicked: root.languageClicked()

        LanguageBlock {
            id: label
            height: parent.height
            language: root.languages.count > 1 && root.languages.toVarArray().find(entry => entry.isActive) || null
        }

        Rectangle {
            anchors.bottom: parent.bottom
            width: parent.width
            height: 4 * Style.tavrin.scaleFactor
            radius: 15 * Style.tavrin.scaleFactor
            color: Style.tavrin.primary
        }
    }
}
