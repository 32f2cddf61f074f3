import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// The flag and the name of a language.
Row {
    id: root

    property QtObject language
    property string name: language ? language.name : ""
    property string imageSource: language ? flagOf(language) : ""
    property real languageNameSize: 22
    property real flagSize: 30 * Style.tavrin.scaleFactor

    function flagOf(language) {
        const locale = language.locale.replace("_", "-")
        const own = ["ar-QA", "en-US", "ru-RU", "zh-CN"].includes(locale) ? "qrc:/tavrin/img/%1.png".arg(locale) : ""
        return Style.themeImage("languages/%1.png".arg(language.locale), Style.mediaImage(language.imageId) || own)
    }

    spacing: 10 * Style.tavrin.scaleFactor

    Rectangle {
        anchors.verticalCenter: parent.verticalCenter
        width: root.flagSize
        height: width
        visible: root.imageSource !== ""
        radius: width / 2
        color: Style.tavrin.surfaceLow

        Base.RoundedImage {
            anchors.fill: parent
            anchors.margins: 2 * Style.tavrin.scaleFactor
            radius: width / 2
            source: root.imageSource
        }
    }

    TavText {
        anchors.verticalCenter: parent.verticalCenter
        text: root.name
        size: root.languageNameSize
        color: Style.tavrin.primaryOn
        font.weight: Font.Medium
    }
}
