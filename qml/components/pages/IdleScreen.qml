import QtQuick 2.15
import ".."
import "impl"

MediaPage {
    id: root

    // The order type is chosen here, not on a page of its own.
    property bool isOrderTypeMode: true
    property string orderInImageSource: filePrefix + "orderIn.png"
    property string orderOutImageSource: filePrefix + "orderOut.png"
    readonly property bool orderTypeButtonsHidden: !settings.alwaysShowOrderTypeChoice
                                                   && !(settings.carryOutEnabled && settings.dineInEnabled)

    signal orderInClicked()
    signal orderOutClicked()
    signal clicked()

    MouseArea {
        anchors.fill: parent
        enabled: root.orderTypeButtonsHidden || !root.isOrderTypeMode
        onClicked: root.clicked()
    }

    BottomPanel {
        height: choices.height
        visible: root.isOrderTypeMode && (!root.orderTypeButtonsHidden || languages.hasChoice)

        Column {
            id: choices

            anchors.horizontalCenter: parent.horizontalCenter
            topPadding: spacing
            bottomPadding: spacing
            spacing: 40 * Style.scaleFactor

            OrderTypeChoice {
                visible: !root.orderTypeButtonsHidden
                question: qsTr("How to collect an order?")
                orderInText: qsTr("Here")
                orderOutText: qsTr("To Go")
                orderInImageSource: root.orderInImageSource
                orderOutImageSource: root.orderOutImageSource
                buttonWidth: 300
                heightWithoutPictures: 160
                fontSize: 30
                onOrderInClicked: root.orderInClicked()
                onOrderOutClicked: root.orderOutClicked()
            }

            LanguageChoice {
                id: languages
                title: qsTr("Change the language")
            }
        }
    }
}
