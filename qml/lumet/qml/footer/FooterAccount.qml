import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// The guest who is logged in: the way out, the phone and the points.
Row {
    id: root

    property string phone
    property alias balanceText: balance.text

    signal signOutClicked()

    spacing: 20 * Style.scaleFactor

    FooterButton {
        objectName: "signOutButton"
        palette.button: Style.lumet.warnColorLowGreenLowOpacity
        startColor: Style.lumet.warnColorLowGreenHighOpacity
        icon.source: Style.themeImage("loyaltyLogout.svg", "qrc:/lumet/icons/loyaltyLogout_24px.svg")
        icon.width: 33 * Style.scaleFactor
        icon.height: 45 * Style.scaleFactor
        onClicked: root.signOutClicked()
    }

    Column {
        anchors.verticalCenter: parent.verticalCenter
        spacing: 10 * Style.scaleFactor

        Base.PlainText {
            height: 20 * Style.scaleFactor
            visible: text !== ""
            text: Rules.hiddenPhone(root.phone)
            color: "white"
            font.pixelSize: 14 * Style.fontScaleFactor
            font.weight: Font.Medium
        }

        Row {
            spacing: 5 * Style.scaleFactor

            Base.PlainText {
                id: balance

                height: 28 * Style.scaleFactor
                color: "white"
                font.pixelSize: 24 * Style.fontScaleFactor
                font.weight: Font.Bold
            }

            Base.ColoredImage {
                width: balance.height
                height: width
                color: balance.color
                source: "qrc:/basic/img/loyaltyPoint.svg"
            }
        }
    }
}
