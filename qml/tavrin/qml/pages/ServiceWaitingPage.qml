import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

TavPage {
    Column {
        anchors.centerIn: parent
        spacing: 60 * Style.tavrin.scaleFactor

        TavText {
            anchors.horizontalCenter: parent.horizontalCenter
            text: qsTr("PLEASE WAIT")
            color: Style.tavrin.backgroundOn
            font.bold: true
        }

        Base.ScalableImage { source: "qrc:/basic/img/timer.png" }
    }
}
