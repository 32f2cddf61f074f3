import QtQuick 2.15
import ".."
import "../base" as Base
import "../blocks" as Blocks
import "impl"

Rectangle {
    id: root

    property string textError
    property alias errorString: message.text
    property alias path: picture.source

    implicitWidth: Style.calculatedWindowWidth
    implicitHeight: Style.calculatedWindowHeight
    color: Style.background

    Blocks.HeaderLogoBlock {}

    PageText {
        id: message
        anchors.bottom: picture.top
        anchors.bottomMargin: 50 * Style.scaleFactor
        text: root.textError
        color: Style.text
    }

    Base.ColoredImage {
        id: picture
        anchors.centerIn: parent
        width: 100 * Style.scaleFactor
        height: width
    }
}
