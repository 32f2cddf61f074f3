import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

Rectangle {
    property alias text: label.text
    property alias textColor: label.color

    height: width
    radius: width / 2
    color: Style.primary

    Base.PlainText {
        id: label
        anchors.centerIn: parent
        font.pixelSize: Math.max(1, parent.height * 0.55)
        font.weight: Font.Medium
        color: Style.primaryOn
    }
}
