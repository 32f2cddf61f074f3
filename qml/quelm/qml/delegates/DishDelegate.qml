import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import ".."
import "../blocks"
import "../buttons"

T.AbstractButton {
    id: root

    // The good. It is null for a moment when the menu is replaced.
    property QtObject model
    property real radius: 20 * Style.scaleFactor

    signal quickAddClicked()

    objectName: "good"
    implicitWidth: 280 * Style.scaleFactor
    implicitHeight: 460 * Style.scaleFactor
    focusPolicy: Qt.NoFocus
    scale: down ? 0.95 : 1

    background: CardGround { radius: root.radius }

    GoodTraits {
        id: traits
        good: root.model
    }

    Behavior on scale { NumberAnimation { duration: 150 } }

    DishPicture {
        id: picture
        width: root.width
        height: width
        radius: root.radius
        bottomRadius: 0
        good: root.model
    }

    Item {
        anchors.fill: parent
        anchors.margins: 20 * Style.scaleFactor
        anchors.topMargin: picture.height + 20 * Style.scaleFactor

        BodyText {
            width: parent.width
            text: root.model ? root.model.name : ""
            wrapMode: Text.Wrap
            maximumLineCount: 2
            elide: Text.ElideRight
        }

        BodyText {
            anchors.verticalCenter: quickAddButton.verticalCenter
            text: root.model ? Look.price(traits.plainPrice) : ""
        }

        IconButton {
            id: quickAddButton
            objectName: "quickAddButton"
            anchors.right: parent.right
            anchors.bottom: parent.bottom
            width: 63 * Style.scaleFactor
            height: 56 * Style.scaleFactor
            iconSize: 25
            icon.source: "qrc:/quelm/img/plus.svg"
            onClicked: root.quickAddClicked()
        }
    }
}
