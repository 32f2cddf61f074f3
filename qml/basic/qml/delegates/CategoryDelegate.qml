import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

AbstractButton {
    id: root

    property alias name: label.text
    property alias imageSource: picture.source
    property bool active: false
    property color activeColor: Style.primary
    // Transparent, and without passing through grey on the way to the active colour.
    property color inactiveColor: isFlat ? Qt.rgba(activeColor.r, activeColor.g, activeColor.b, 0) : Style.surfaceLow
    property color activeColorOn: Style.primaryOn
    property color inactiveColorOn: Style.surfaceOn
    property color backgroundColor: active ? activeColor : inactiveColor
    property color foregroundColor: active ? activeColorOn : inactiveColorOn

    readonly property bool isFlat: settings.productCardType === 1

    objectName: "category"
    implicitHeight: width + 52 * Style.scaleFactor
    padding: 8 * Style.scaleFactor

    Behavior on backgroundColor {
        ColorAnimation { duration: 150 }
    }

    Behavior on foregroundColor {
        ColorAnimation { duration: 150 }
    }

    background: Rectangle {
        radius: 16 * Style.scaleFactor
        color: root.backgroundColor

        Base.CardShadow {
            visible: !root.isFlat
            radius: parent.radius
            // It would show through a cell that fades.
            opacity: Math.pow(root.opacity, 4)
        }
    }

    contentItem: Item {
        CardPicture {
            id: picture
            width: parent.width
            height: width
            radius: 12 * Style.scaleFactor
            color: root.isFlat ? "transparent" : settings.productCardType === 2 ? Style.surface : "white"
        }

        CardText {
            id: label
            anchors.fill: parent
            anchors.topMargin: picture.height + 2 * Style.scaleFactor
            anchors.bottomMargin: -4 * Style.scaleFactor
            size: 20
            color: root.foregroundColor
        }
    }
}
