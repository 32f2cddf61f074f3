import QtQuick 2.15
import "qrc:/components"

FlatButton {
    implicitWidth: 280 * Style.scaleFactor
    implicitHeight: 120 * Style.scaleFactor
    color: "black"
    text: qsTr("Отмена")
}
