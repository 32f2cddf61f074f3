import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "../blocks"

// A language on the order-type page.
T.AbstractButton {
    id: root

    property alias language: label.language

    focusPolicy: Qt.NoFocus
    onClicked: translationManager.setTranslation(language.uuid)

    LanguageBlock {
        id: label
        anchors.centerIn: parent
        spacing: 16 * Style.tavrin.scaleFactor
        flagSize: 40 * Style.tavrin.scaleFactor
        languageNameSize: 32
    }
}
