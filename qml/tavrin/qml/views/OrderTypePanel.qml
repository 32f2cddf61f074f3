import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/buttons" as Buttons
import ".."
import "../blocks"

// The question for the order type with its two buttons.
Rectangle {
    id: root

    signal orderInClicked()
    signal orderOutClicked()

    component Choice: Buttons.ImageWithFloatingTextButton {
        width: 400 * Style.tavrin.scaleFactor
        height: width
        visible: enabled || settings.alwaysShowOrderTypeChoice
        opacity: enabled ? 1 : 0.5
        scale: pressed ? 0.95 : 1
        textVOffset: 150 * Style.tavrin.scaleFactor
        // The theme's own pictures leave room for the text; a restaurant's may not.
        imageBottomMargin: imageSource.startsWith("qrc:") ? 0 : 80 * Style.tavrin.scaleFactor
        palette.button: "white"
        palette.buttonText: Style.tavrin.surfaceOn
        font.family: Fonts.title
        font.bold: true
        font.pixelSize: 35 * Style.tavrin.fontScaleFactor

        Behavior on scale { NumberAnimation { duration: 150 } }
    }

    color: Style.tavrin.backgroundOn

    Column {
        anchors.centerIn: parent
        spacing: 118 * Style.tavrin.scaleFactor

        Title {
            width: root.width - 80 * Style.tavrin.scaleFactor
            height: 80 * Style.tavrin.scaleFactor
            text: qsTr("How to collect an order?")
            color: Style.tavrin.primaryOn
        }

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 50 * Style.tavrin.scaleFactor
            layoutDirection: settings.orderTypesDirectionLeftToRight ? Qt.LeftToRight : Qt.RightToLeft

            Choice {
                objectName: "orderInButton"
                enabled: settings.dineInEnabled
                text: qsTr("Here")
                imageSource: Style.themeImage("orderIn.png", "qrc:/tavrin/img/orderIn.jpg")
                onClicked: root.orderInClicked()
            }

            Choice {
                objectName: "orderOutButton"
                enabled: settings.carryOutEnabled
                text: qsTr("To Go")
                imageSource: Style.themeImage("orderOut.png", "qrc:/tavrin/img/orderOut.jpg")
                onClicked: root.orderOutClicked()
            }
        }
    }
}
