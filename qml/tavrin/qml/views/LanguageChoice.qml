import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../delegates"

// Two languages share a switch; more get a pill each.
Item {
    id: root

    readonly property var languages: translationManager.translations.count > 0
            ? translationManager.translations.toVarArray() : []

    MultiSwitcher {
        id: pair
        anchors.centerIn: parent
        width: root.width * 0.76
        height: root.height / 4
        visible: root.languages.length === 2
        padding: 6 * Style.tavrin.scaleFactor
        model: root.languages.length === 2 ? 2 : 0
        currentIndex: root.languages.findIndex(language => language.isActive)

        delegateContent: LanguageEntry {
            width: pair.segmentWidth
            height: pair.multiView.height
            language: root.languages[index] || null
        }
    }

    TavGrid {
        // More than three do not fit.
        readonly property int rows: Math.min(3, Math.ceil(model.length / columns))

        anchors.centerIn: parent
        anchors.verticalCenterOffset: 25 * Style.tavrin.scaleFactor
        width: root.width
        height: rows * (root.height * 0.2 + verticalSpacing) - verticalSpacing
        model: root.languages.length > 2 ? root.languages : []
        columns: 2
        horizontalSpacing: 32 * Style.tavrin.scaleFactor
        verticalSpacing: 32 * Style.tavrin.scaleFactor
        interactive: root.languages.length > 4

        delegate: LanguageEntry {
            id: pill
            width: root.width * 0.38
            height: root.height * 0.2
            language: entry

            background: Rectangle {
                radius: height / 2
                color: pill.language && pill.language.isActive ? Style.tavrin.primary : Style.tavrin.surfaceLow
            }
        }
    }
}
