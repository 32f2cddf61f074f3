import QtQuick 2.15

// The card terminal could not be put right.
ErrorPage {
    id: root

    signal nextClicked()

    errorText: qsTr("unfixedText")
    caption.size: 32
    themeFile: "payment_trouble.png"
    imagePath: "qrc:/basic/img/usdOff.svg"

    MouseArea {
        parent: root
        anchors.fill: parent
        onClicked: root.nextClicked()
    }
}
