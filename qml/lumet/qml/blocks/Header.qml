import QtQuick 2.15
import "qrc:/components"

// The restaurant's picture above the menu, with the ways to offers and coupons.
Image {
    id: root

    property alias buttonsVisible: buttons.visible

    signal couponClicked()
    signal offersClicked()

    component HeaderButton: GlassButton {
        kind: GlassButton.Skip
        implicitWidth: implicitContentWidth + leftPadding + rightPadding
        implicitHeight: 70 * Style.scaleFactor
        horizontalPadding: 40 * Style.scaleFactor
        fontSize: 25
        palette.buttonText: "white"
    }

    height: 340 * Style.scaleFactor
    source: Style.themeImage("headerLogo.png")
    sourceSize.width: width
    fillMode: Image.PreserveAspectCrop
    autoTransform: true
    asynchronous: true

    Row {
        id: buttons

        anchors.right: parent.right
        anchors.bottom: parent.bottom
        anchors.rightMargin: 40 * Style.scaleFactor
        anchors.bottomMargin: 80 * Style.scaleFactor
        visible: false
        spacing: 20 * Style.scaleFactor

        HeaderButton {
            visible: customer.isLoggedIn && !!customer.offerProgram
            text: qsTr("Offers")
            onClicked: root.offersClicked()
        }

        HeaderButton {
            visible: Coupons.areOffered
            text: qsTr("Use coupon")
            onClicked: root.couponClicked()
        }
    }
}
