import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// What has failed, above a picture. Its children stand below that.
ColumnPage {
    id: root

    property alias errorText: caption.text
    readonly property alias caption: caption
    // Stands where the restaurant has no picture of its own.
    property url imagePath: "qrc:/basic/img/cash-register.svg"
    property alias themeFile: picture.themeFile

    header: Header {}

    Gap {}

    Caption { id: caption }

    Gap { size: 50 }

    ThemeImage { id: picture }

    Base.ColoredImage {
        Layout.alignment: Qt.AlignHCenter
        Layout.preferredWidth: 100 * Style.scaleFactor
        Layout.preferredHeight: 100 * Style.scaleFactor
        visible: picture.isEmpty
        source: root.imagePath
        color: Style.backgroundOn
    }

    Gap {}
}
