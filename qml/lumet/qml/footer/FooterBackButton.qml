import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// Leaves the kiosk, or goes a step back. Its two faces fade into each other.
FooterButton {
    id: root

    property bool showsArrow: false
    property bool shownAsArrow: showsArrow

    objectName: "backButton"
    implicitWidth: 70 * Style.scaleFactor
    horizontalPadding: 15 * Style.scaleFactor
    palette.button: Style.lumet.cancelButtonLowOpacity
    startColor: Style.lumet.cancelButton

    Behavior on shownAsArrow {
        SequentialAnimation {
            NumberAnimation { target: face; property: "opacity"; to: 0; duration: 150; easing.type: Easing.InOutQuad }
            PropertyAction {}
            NumberAnimation { target: face; property: "opacity"; to: 1; duration: 150; easing.type: Easing.InOutQuad }
        }
    }

    CentredColumn {
        id: face

        anchors.centerIn: parent

        Base.ColoredImage {
            baseWidth: root.shownAsArrow ? 40 : 30
            baseHeight: root.shownAsArrow ? 25 : 40
            color: root.palette.buttonText
            source: root.shownAsArrow ? "qrc:/lumet/img/keyboard_backspace.svg"
                                      : Style.themeImage("loyaltyLogout.svg", "qrc:/lumet/icons/loyaltyLogout_24px.svg")
        }

        Base.PlainText {
            visible: !root.shownAsArrow
            text: qsTr("EXIT")
            color: root.palette.buttonText
            font.pixelSize: 10 * Style.fontScaleFactor
            font.weight: Font.Medium
        }
    }
}
