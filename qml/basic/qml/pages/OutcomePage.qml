import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "../blocks"

// The frame of the pages that end an order: a picture, a text, and a hint that points to the printer.
Rectangle {
    id: root

    // Stand under the main text.
    default property alias details: details.data
    // The back office's picture for this order.
    property string qrImageId
    property bool showsOrderPicture: qrImageId !== ""
    property alias fallbackImage: picture.fallback
    readonly property string customImageSource: Style.imagePath + picture.themeFile
    readonly property alias resolvedImageSource: picture.resolvedSource
    property alias mainText: main.text
    property alias footerText: hint.text
    property bool pointsToPrinter: true

    color: Style.background

    ColumnLayout {
        anchors.fill: parent
        anchors.leftMargin: 60 * Style.scaleFactor
        anchors.rightMargin: anchors.leftMargin
        spacing: 0

        Gap { size: 120 }
        Logo {}
        Gap {}

        // Every order's picture has the same id, so it is read anew each time the page is shown.
        ThemeImage {
            id: picture
            objectName: "outcomePicture"
            themeFile: "orderNumber.png"
            fallback: "printing.png"
            box: Qt.size(550, 550)
            source: root.visible && root.showsOrderPicture ? Style.mediaImage(root.qrImageId) : resolvedSource
            cache: false
        }

        Gap { size: 180 }

        Caption {
            id: main
            Layout.fillHeight: true
            Layout.minimumHeight: implicitHeight
            Layout.preferredHeight: 230 * Style.scaleFactor
            Layout.maximumHeight: Layout.preferredHeight
            visible: text !== ""
            markup: true
            verticalAlignment: Text.AlignTop
        }

        ColumnLayout {
            id: details
            Layout.fillHeight: false
            spacing: 0
        }

        Gap {}

        Caption {
            id: hint
            size: 20
        }

        Gap { size: 50 }

        ThemeImage {
            visible: root.footerText !== "" && root.pointsToPrinter
            fallback: "chevron.svg"
        }

        Gap { size: 50 }
    }
}
