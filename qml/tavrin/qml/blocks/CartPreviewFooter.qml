import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// The band that holds the basket preview, with the handle that folds it.
Footer {
    id: root

    property bool isExpanded: false
    property bool isInteractive: true
    property bool isControlButtonVisible: true

    signal cartPreviewClicked()

    function getCartPreviewButtonGeometry() {
        const inset = 12 * Style.tavrin.scaleFactor
        return Qt.rect(handle.x + inset, handle.y + inset, handle.width - 2 * inset, handle.height - 2 * inset)
    }

    padding: 0

    background: Item {
        Fade {
            anchors.bottom: parent.top
            width: parent.width
            height: 50 * Style.tavrin.scaleFactor
            reversed: true
            solid: 0.2
        }

        Rectangle {
            anchors.fill: parent
            anchors.leftMargin: -border.width
            anchors.rightMargin: -border.width
            color: root.color
            border.width: 10 * Style.tavrin.scaleFactor
            border.color: Style.tavrin.primary
        }
    }

    MouseArea {
        id: handle
        objectName: "cartPreviewButton"
        anchors.horizontalCenter: parent.horizontalCenter
        y: -height / 2
        z: 1
        width: 100 * Style.tavrin.scaleFactor
        height: width
        visible: root.isControlButtonVisible
        enabled: root.isInteractive
        onClicked: root.cartPreviewClicked()

        Base.RoundedRectangle {
            anchors.bottom: parent.verticalCenter
            width: parent.width
            height: 32 * Style.tavrin.scaleFactor
            visible: root.isInteractive
            color: Style.tavrin.primary
            leftTopRadius: 16 * Style.tavrin.scaleFactor
            rightTopRadius: 16 * Style.tavrin.scaleFactor

            Base.ColoredImage {
                anchors.fill: parent
                source: "qrc:/tavrin/img/chevron-down.svg"
                color: Style.tavrin.primaryOn
                rotation: root.isExpanded ? 0 : 180
            }
        }
    }
}
