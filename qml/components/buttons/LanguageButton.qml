import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import ".."
import "../base" as Base

T.AbstractButton {
    id: root

    // A locale, such as "ru_RU"
    property string language
    readonly property string picture: Style.themeImage("languages/%1.png".arg(language))

    focusPolicy: Qt.NoFocus

    background: Base.RoundedImage {
        radius: 20 * Style.scaleFactor
        color: Style.surfaceLow
        source: root.picture

        // It would show through a button that is faded.
        Base.Shadow { visible: root.opacity === 1 }

        // Keeps the white of a flag apart from the page.
        Rectangle {
            anchors.fill: parent
            radius: parent.radius
            color: "transparent"
            border.width: Style.borderWidthValue
            border.color: "#26000000"
        }
    }

    contentItem: Base.PlainText {
        visible: !root.picture
        text: root.language.split(/[_-]/)[0]
        color: Style.primary
        font.pixelSize: 40 * Style.scaleFactor
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
}
