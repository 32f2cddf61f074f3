import QtQuick 2.15
import "qrc:/components"
import ".."
import "../blocks"

TavPage {
    id: root

    // The guest is yet to pay, at the checkout.
    property bool isPreorder: false
    // The guest expects it by e-mail.
    property bool isReceiptPrintedAfterAll: false
    readonly property string reminder: qsTr("Remember or take a photo of your order number")

    signal clicked()

    Logo { y: 70 * Style.tavrin.scaleFactor }

    Title {
        x: 40 * Style.tavrin.scaleFactor
        y: 364 * Style.tavrin.scaleFactor
        width: parent.width - 2 * x
        height: 106 * Style.tavrin.scaleFactor
        text: qsTr("Thanks for your order")
        size: 72
        font.bold: false
        fontSizeMode: Text.Fit
    }

    Rectangle {
        id: rule
        anchors.horizontalCenter: parent.horizontalCenter
        y: 490 * Style.tavrin.scaleFactor
        width: 743 * Style.tavrin.scaleFactor
        height: 4 * Style.tavrin.scaleFactor
        color: Style.tavrin.surfaceOn
    }

    Item {
        anchors.fill: parent
        anchors.topMargin: rule.y + rule.height
        visible: !root.isPreorder

        TavText {
            id: hint
            y: 24 * Style.tavrin.scaleFactor
            width: parent.width
            text: root.isReceiptPrintedAfterAll
                  ? root.reminder + "\n" + qsTr("Don't forget to pick up your printed receipt") : root.reminder
            size: 28
            font.weight: Font.Black
            font.letterSpacing: -0.06 * 28 * Style.tavrin.fontScaleFactor
            // Or the narrow blanks of a substitute font close up.
            font.wordSpacing: 4 * Style.tavrin.fontScaleFactor
        }

        OrderNumber {
            anchors.top: hint.bottom
            anchors.bottom: panel.top
            x: panel.x
            width: panel.width
            size: 404
            // The digits of the substitute font would run into each other, and so would those of a shrunken number.
            font.letterSpacing: Fonts.hasOwnDigits && text.length <= 3 ? -0.06 * 404 * Style.tavrin.fontScaleFactor : 0
        }

        Rectangle {
            id: panel
            x: 81 * Style.tavrin.scaleFactor
            y: parent.height - height + radius
            width: parent.width - 2 * x
            height: 920 * Style.tavrin.scaleFactor
            radius: 64 * Style.tavrin.scaleFactor
            color: Style.tavrin.primary

            Title {
                x: 72 * Style.tavrin.scaleFactor
                y: 130 * Style.tavrin.scaleFactor
                width: parent.width - 2 * x
                height: 120 * Style.tavrin.scaleFactor
                text: qsTr("You can track your order USING QR CODE")
                size: 46
                verticalAlignment: Text.AlignTop
                maximumLineCount: 2
                fontSizeMode: Text.Fit
            }

            Picture {
                objectName: "trackingCode"
                anchors.horizontalCenter: parent.horizontalCenter
                y: parent.height - height - 190 * Style.tavrin.scaleFactor
                width: 440 * Style.tavrin.scaleFactor
                height: width
                source: Style.themeImage("qr.png", "qrc:/tavrin/img/after_check_qr.png")
            }
        }
    }

    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        y: rule.y + 160 * Style.tavrin.scaleFactor
        width: 920 * Style.tavrin.scaleFactor
        height: 930 * Style.tavrin.scaleFactor
        visible: root.isPreorder
        radius: 40 * Style.tavrin.scaleFactor
        color: Style.tavrin.primary

        TavText {
            x: 72 * Style.tavrin.scaleFactor
            y: 100 * Style.tavrin.scaleFactor
            width: parent.width - 2 * x
            text: qsTr("Go to the checkout to pay. We will start preparing your order after payment")
            size: 40
            font.bold: true
        }

        OrderNumber {
            anchors.centerIn: parent
            width: parent.width - 80 * Style.tavrin.scaleFactor
            size: 300
        }

        TavText {
            x: 148 * Style.tavrin.scaleFactor
            y: parent.height - height - 100 * Style.tavrin.scaleFactor
            width: parent.width - 2 * x
            text: root.reminder
            size: 40
            font.bold: true
        }
    }

    MouseArea {
        anchors.fill: parent
        onClicked: root.clicked()
    }
}
