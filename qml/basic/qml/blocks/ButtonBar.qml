import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// A footer with the way back on the left and the way forward on the right. A button without text is left out.
Footer {
    id: root

    property alias backButton: backButton
    property alias nextButton: nextButton
    // Stands between the two.
    property alias text: caption.text
    // For the only button of a footer: in the middle instead of at its side.
    property bool centred: false
    // That of the popup whose lower edge the bar is.
    property real bottomRadius: 0

    signal back()
    signal next()

    Layout.fillWidth: true
    leftBottomRadius: bottomRadius
    rightBottomRadius: bottomRadius

    RowLayout {
        anchors.fill: parent
        spacing: 20 * Style.scaleFactor

        FooterButton {
            id: backButton
            objectName: "backButton"
            Layout.alignment: Qt.AlignCenter
            visible: text !== ""
            onClicked: root.back()
        }

        Caption {
            id: caption
            Layout.fillHeight: true
            visible: !root.centred
            color: Style.surfaceOn
            fontSizeMode: Text.Fit
        }

        FooterButton {
            id: nextButton
            objectName: "nextButton"
            Layout.alignment: Qt.AlignCenter
            visible: text !== ""
            primary: true
            onClicked: root.next()
        }
    }
}
