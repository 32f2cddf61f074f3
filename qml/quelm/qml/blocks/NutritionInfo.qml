import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import ".."

Rectangle {
    id: root

    property string calories: "0"
    property string protein: "0"
    property string fat: "0"
    property string carbs: "0"

    component Figure: ColumnLayout {
        property alias value: valueText.text
        property alias unit: unitText.text

        Layout.alignment: Qt.AlignCenter
        spacing: 0

        BodyText {
            id: valueText
            Layout.alignment: Qt.AlignHCenter
            size: 30
            font.bold: true
        }

        BodyText {
            id: unitText
            Layout.alignment: Qt.AlignHCenter
            size: 22
            font.weight: Font.Medium
            color: Look.hint
        }
    }

    implicitWidth: 500 * Style.scaleFactor
    implicitHeight: 120 * Style.scaleFactor
    radius: 20 * Style.scaleFactor
    color: "transparent"
    border.width: 2 * Style.scaleFactor
    border.color: "#E4E4E2"

    RowLayout {
        anchors.centerIn: parent
        width: parent.width - 2 * 28 * Style.scaleFactor
        spacing: 36 * Style.scaleFactor

        Figure { value: root.calories; unit: qsTr("ккал") }
        Figure { value: root.protein; unit: qsTr("белок") }
        Figure { value: root.fat; unit: qsTr("жиры") }
        Figure { value: root.carbs; unit: qsTr("углеводы") }
    }
}
