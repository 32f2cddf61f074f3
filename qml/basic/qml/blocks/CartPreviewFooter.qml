import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// A footer with the round button that folds and unfolds the basket preview.
Footer {
    id: root

    property bool isExpanded: false
    property bool isInteractive: true
    property bool isControlButtonVisible: true

    signal cartPreviewClicked()

    // In the footer's coordinates.
    function getCartPreviewButtonGeometry() {
        const inset = 12 * Style.scaleFactor
        return Qt.rect(button.x + inset, button.y + inset, button.width - 2 * inset, button.height - 2 * inset)
    }

    // A child of the footer itself, not of its content. It lies under the content, whose tiles it must not cover.
    readonly property Item controlButton: AbstractButton {
        id: button
        objectName: "cartPreviewButton"
        parent: root
        x: (root.width - width) / 2
        y: -height / 2
        z: -0.5
        width: 100 * Style.scaleFactor
        height: width
        visible: root.isControlButtonVisible
        enabled: root.isInteractive
        onClicked: root.cartPreviewClicked()

        background: Rectangle {
            radius: width / 2
            color: root.color

            // Only the half that sticks out casts a shadow.
            Item {
                x: -parent.width / 2
                y: -parent.height / 2
                z: -1
                width: 2 * parent.width
                height: parent.height
                visible: root.shadowEnabled
                clip: true

                Item {
                    x: button.width / 2
                    y: button.height / 2
                    width: button.width
                    height: button.height

                    Base.Shadow {
                        radius: button.width / 2
                        verticalOffset: 0
                    }
                }
            }
        }

        Base.ColoredImage {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 18 * Style.scaleFactor
            width: 32 * Style.scaleFactor
            height: width
            source: root.isExpanded ? "qrc:/basic/img/chevron_down_40px.svg" : "qrc:/basic/img/cart_outlined_48px.svg"
            color: Style.primary
        }
    }
}
