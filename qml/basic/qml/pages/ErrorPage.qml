import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

ColumnPage {
    id: root

    property string errorText
    property url imagePath: "qrc:/basic/img/cash-register.svg"

    header: Header {}

    Gap {}

    Caption {
        text: root.errorText
    }

    Gap { size: 50 }

    Base.ColoredImage {
        Layout.alignment: Qt.AlignHCenter
        Layout.preferredWidth: 100 * Style.scaleFactor
        Layout.preferredHeight: 100 * Style.scaleFactor
        source: root.imagePath
        color: Style.backgroundOn
    }

    Gap {}
}
