import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "../blocks"

TabbedPopup {
    id: root

    property bool busy: false
    property string langUuid
    readonly property real gap: 50 * Style.tavrin.scaleFactor

    signal languageChanged()

    // Later, so that the mark is drawn before all texts are translated anew.
    function choose(uuid) {
        busy = true
        langUuid = uuid
        turn.restart()
        announcement.restart()
    }

    width: 600 * Style.tavrin.scaleFactor
    height: list.height - gap + 300 * Style.tavrin.scaleFactor

    Title {
        x: 32 * Style.tavrin.scaleFactor
        y: 90 * Style.tavrin.scaleFactor
        width: parent.width - 2 * x
        height: 75 * Style.tavrin.scaleFactor
        text: qsTr("Choose the language")
        color: Style.tavrin.primaryOn
        fontSizeMode: Text.Fit
    }

    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 165 * Style.tavrin.scaleFactor
        width: 40 * Style.tavrin.scaleFactor
        height: width
        visible: turn.running
        source: "qrc:/tavrin/img/loadingCircle.png"

        NumberAnimation on rotation {
            id: turn
            from: 0
            to: 360
            duration: 500
        }
    }

    Column {
        id: list
        x: 44 * Style.tavrin.scaleFactor
        y: 225 * Style.tavrin.scaleFactor - root.gap / 2
        width: parent.width - 2 * x

        Repeater {
            id: rows
            model: translationManager.translations

            T.AbstractButton {
                id: row

                readonly property QtObject language: model.qtObject || null
                readonly property bool isChosen: language !== null
                        && (root.busy ? language.uuid === root.langUuid : language.isActive)

                width: list.width
                height: 40 * Style.tavrin.scaleFactor + root.gap
                focusPolicy: Qt.NoFocus
                onClicked: if (!isChosen) root.choose(language.uuid)

                LanguageBlock {
                    height: parent.height
                    language: row.language
                    languageNameSize: 32
                }

                Rectangle {
                    anchors.verticalCenter: parent.verticalCenter
                    anchors.right: parent.right
                    width: 40 * Style.tavrin.scaleFactor
                    height: width
                    radius: width / 2
                    border.width: 3 * Style.tavrin.scaleFactor
                    border.color: Style.tavrin.surfaceLow

                    Picture {
                        anchors.fill: parent
                        visible: row.isChosen
                        source: "qrc:/tavrin/img/radioChecked.svg"
                    }
                }

                Rectangle {
                    anchors.bottom: parent.bottom
                    width: parent.width
                    height: 1
                    visible: index < rows.count - 1
                    color: Style.tavrin.primary
                }
            }
        }
    }

    Timer {
        id: announcement
        interval: 0
        onTriggered: root.languageChanged()
    }
}
