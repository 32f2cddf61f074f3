import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/components/pages" as CompPages
import "../blocks"
import "../delegates"

CompPages.MediaPage {
    id: root

    property alias showTouch: touchPanel.visible
    readonly property bool mediaActive: visible

    signal clicked()

    mode: settings.idlePageDisplayMode
    color: Style.lumet.backgroundColor

    onMediaActiveChanged: mediaActive ? play() : reset()

    MouseArea {
        anchors.fill: parent
        onClicked: root.clicked()
    }

    T.AbstractButton {
        id: touchPanel

        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 20 * Style.scaleFactor }
        height: (root.height - anchors.margins) * settings.idleFooterHeightPercentage / 100
        opacity: height > 0 ? 1 : 0
        padding: 20 * Style.scaleFactor
        focusPolicy: Qt.NoFocus
        onClicked: root.clicked()

        background: GlassPanel {
            sourceItem: root.mediaComponent
            borderWidth: 3 * Style.scaleFactor
            animate: true
            animationDuration: 10000
        }

        CentredColumn {
            anchors.centerIn: parent
            spacing: 20 * Style.scaleFactor

            Row {
                spacing: 30 * Style.scaleFactor

                Base.PlainText {
                    height: Math.min(0.18 * touchPanel.height, 56 * Style.scaleFactor)
                    text: qsTr("Tap to start")
                    color: Style.lumet.cardText
                    font.pixelSize: Math.max(1, Math.min(0.16 * touchPanel.height, 48 * Style.fontScaleFactor))
                    font.weight: Font.Medium
                    verticalAlignment: Text.AlignVCenter
                }

                Base.ColoredImage {
                    anchors.verticalCenter: parent.verticalCenter
                    width: height
                    height: Math.min(0.14 * touchPanel.height, implicitHeight)
                    source: "qrc:/lumet/icons/hand_40px.svg"
                    color: Style.lumet.cardText
                }
            }

            Flickable {
                width: Math.min(contentWidth, touchPanel.availableWidth)
                height: languageRow.height
                visible: languages.count > 1
                contentWidth: languageRow.width
                interactive: contentWidth > width
                clip: interactive

                Row {
                    id: languageRow
                    spacing: 28 * Style.scaleFactor

                    Repeater {
                        id: languages
                        model: translationManager.translations

                        LanguageButton {
                            language: model.qtObject.name
                            isSelected: model.qtObject.isActive
                            onClicked: translationManager.setTranslation(model.qtObject.uuid)
                        }
                    }
                }
            }
        }
    }

    Component.onCompleted: if (!mediaActive) reset()
}
