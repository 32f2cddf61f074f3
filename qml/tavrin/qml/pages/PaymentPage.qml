import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../views"

TavPage {
    Logo { y: 100 * Style.tavrin.scaleFactor }

    PicturePanel {
        anchors.centerIn: parent
        width: 800 * Style.tavrin.scaleFactor
        height: 1100 * Style.tavrin.scaleFactor
        color: Style.tavrin.primary
        source: "qrc:/tavrin/img/pinpad.png"
        title.text: qsTr("Insert the card<br> and follow instruction<br> on terminal")
        title.maximumLineCount: 4
        title.lineHeight: 1.2
        // White alone is faint on the yellow.
        title.style: Text.Outline
        title.styleColor: Qt.darker(color, 1.7)
    }
}
