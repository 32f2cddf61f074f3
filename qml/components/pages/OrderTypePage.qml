import QtQuick 2.15
import ".."
import "../base" as Base
import "impl"

Rectangle {
    id: root

    property string orderInImageSource: Style.imagePath + "orderIn.png"
    property string orderOutImageSource: Style.imagePath + "orderOut.png"
    property string backgroundImageSource: Style.imagePath + "orderConfigBackground.png"

    signal orderInClicked()
    signal orderOutClicked()

    color: Style.background

    Image {
        anchors.fill: parent
        source: core.checkFileExists(root.backgroundImageSource) ? root.backgroundImageSource : ""
        sourceSize: Qt.size(Style.calculatedWindowWidth, Style.calculatedWindowHeight)
        fillMode: Image.PreserveAspectCrop
        autoTransform: true
        asynchronous: true
    }

    Base.LogoImage {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 120 * Style.scaleFactor
        width: Math.min(implicitWidth * Style.scaleFactor, root.width)
    }

    OrderTypeChoice {
        anchors.centerIn: parent
        question: qsTr("How to collect an order?")
        orderInText: qsTr("Here")
        orderOutText: qsTr("To Go")
        orderInImageSource: root.orderInImageSource
        orderOutImageSource: root.orderOutImageSource
        buttonWidth: 400
        heightWithoutPictures: 220
        fontSize: 35
        onOrderInClicked: root.orderInClicked()
        onOrderOutClicked: root.orderOutClicked()
    }

    LanguageChoice {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 120 * Style.scaleFactor
        title: qsTr("Change the language")
    }
}
