import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

Rectangle {
    id: root

    property QtObject line

    signal removeClicked()

    objectName: "line"
    radius: 20 * Style.tavrin.scaleFactor
    // The surface comes from the restaurant's palette, but the texts are always black.
    color: Style.tavrin.surface.hslLightness < 0.5 ? Style.tavrin.background : Style.tavrin.surface

    GoodTraits {
        id: traits
        good: root.line
    }

    Base.Shadow {}

    MenuPicture {
        id: picture
        width: parent.width
        height: 100 * Style.tavrin.scaleFactor
        imageId: root.line ? root.line.imageId : ""

        RemoveCross { onClicked: root.removeClicked() }
    }

    ColumnLayout {
        anchors.fill: parent
        anchors.margins: 10 * Style.tavrin.scaleFactor
        anchors.topMargin: picture.height
        spacing: 0

        LineCounter {
            Layout.fillWidth: true
            line: root.line
            onRemoveClicked: root.removeClicked()
        }

        NameText {
            Layout.fillWidth: true
            Layout.fillHeight: true
            Layout.preferredHeight: 44 * Style.tavrin.scaleFactor
            text: root.line ? root.line.name : ""
            size: 16
            maximumLineCount: 2
            lineHeight: 0.85
        }

        NameText {
            Layout.fillWidth: true
            visible: traits.isFreeAward
            text: qsTr("Award product")
            size: 14
            font.weight: Font.DemiBold
            maximumLineCount: 2
        }

        PriceBlock {
            Layout.fillWidth: true
            value: root.line ? root.line.sum : 0
            fontSize: 20
        }
    }
}
