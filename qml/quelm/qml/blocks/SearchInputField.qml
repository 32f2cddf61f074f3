import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import ".."
import "../buttons"

CardGround {
    id: root

    property string text

    implicitWidth: 960 * Style.scaleFactor
    implicitHeight: 97.5 * Style.scaleFactor
    radius: height / 2

    RowLayout {
        anchors.fill: parent
        anchors.leftMargin: 45 * Style.scaleFactor
        anchors.rightMargin: 30 * Style.scaleFactor
        spacing: 30 * Style.scaleFactor

        BodyText {
            Layout.fillWidth: true
            text: root.text
            size: 37.5
            elide: Text.ElideLeft
        }

        IconButton {
            objectName: "clearButton"
            implicitWidth: 48 * Style.scaleFactor
            implicitHeight: 48 * Style.scaleFactor
            background: null
            iconSize: 37.5
            icon.source: "qrc:/quelm/img/close.svg"
            icon.color: Look.hint
            onClicked: root.text = ""
        }
    }
}
