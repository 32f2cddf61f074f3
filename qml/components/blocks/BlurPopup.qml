import QtQuick 2.15
import QtGraphicalEffects 1.15
import ".."

// A popup over a blurred and darkened copy of a page.
Popup {
    id: root

    property Item blurItemId: null

    shadowEndOpacity: 1
    backgroundShadow: Item {
        Loader {
            anchors.fill: parent
            active: root.visible && root.blurItemId !== null
            // Blurred at an eighth of the size, which looks the same and costs next to nothing.
            sourceComponent: Rectangle {
                color: Style.background // for a page without a ground of its own

                GaussianBlur {
                    width: parent.width / 8
                    height: parent.height / 8
                    scale: 8
                    transformOrigin: Item.TopLeft
                    radius: 4
                    samples: 9
                    cached: true
                    source: ShaderEffectSource {
                        sourceItem: root.blurItemId
                        textureSize: Qt.size(Style.calculatedWindowWidth / 8, Style.calculatedWindowHeight / 8)
                    }
                }
            }
        }

        Rectangle {
            anchors.fill: parent
            color: "#B3000000"
        }
    }
}
