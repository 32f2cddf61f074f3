import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/base" as Base

// A box with an underlined text; a tap on either toggles it.
AbstractButton {
    id: root

    Layout.alignment: Qt.AlignHCenter
    checkable: true
    padding: 20 * Style.scaleFactor
    leftPadding: padding + indicator.width + 16 * Style.scaleFactor

    indicator: Rectangle {
        x: root.padding
        anchors.verticalCenter: parent.verticalCenter
        width: 36 * Style.scaleFactor
        height: width
        radius: 8 * Style.scaleFactor
        color: root.checked ? Style.primary : "transparent"
        border.width: 3 * Style.scaleFactor
        border.color: Style.primary

        Base.ColoredImage {
            anchors.fill: parent
            visible: root.checked
            source: "qrc:/basic/img/check.svg"
            color: Style.primaryOn
        }
    }

    contentItem: Caption {
        text: root.text
        size: 20
        font.underline: true
    }
}
