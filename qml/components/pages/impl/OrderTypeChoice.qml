import QtQuick 2.15
import "../.."
import "../../buttons"

// The question for the order type with its two buttons.
Column {
    id: root

    property alias question: question.text
    property alias orderInText: orderIn.text
    property alias orderOutText: orderOut.text
    property alias orderInImageSource: orderIn.imageSource
    property alias orderOutImageSource: orderOut.imageSource
    // In design pixels
    property real buttonWidth
    property real heightWithoutPictures
    property real fontSize

    signal orderInClicked()
    signal orderOutClicked()

    component Choice: ImageWithTextButton {
        required property bool offered

        visible: offered || settings.alwaysShowOrderTypeChoice
        enabled: offered
        opacity: offered ? 1 : 0.5
        shadowEnabled: offered // it would show through
        scale: pressed ? 0.95 : 1

        Behavior on scale { NumberAnimation { duration: 150 } }
    }

    spacing: 40 * Style.scaleFactor

    PageText { id: question }

    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: 50 * Style.scaleFactor
        layoutDirection: settings.orderTypesDirectionLeftToRight ? Qt.LeftToRight : Qt.RightToLeft

        Choice {
            id: orderIn
            objectName: "orderInButton"
            width: root.buttonWidth * Style.scaleFactor
            height: imageExist || orderOut.imageExist ? width : root.heightWithoutPictures * Style.scaleFactor
            offered: settings.dineInEnabled
            font.pixelSize: root.fontSize * Style.fontScaleFactor
            onClicked: root.orderInClicked()
        }

        Choice {
            id: orderOut
            objectName: "orderOutButton"
            width: orderIn.width
            height: orderIn.height
            offered: settings.carryOutEnabled
            font: orderIn.font
            onClicked: root.orderOutClicked()
        }
    }
}
